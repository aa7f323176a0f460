import { Fq } from '#engine/tool/fq';
import { type MessageClass, type ReceivedMessage, type RecordClass, SetName } from './protocol';

export type ReceivedClass = MessageClass<ReceivedMessage>;

/** Every message that a server may send, by id. */
export const MESSAGE_POOL = {
  _messagemap: new Map<number, ReceivedClass>(),

  Add(id: number, type: ReceivedClass): void {
    if (MESSAGE_POOL._messagemap.has(id)) Fq.Error(`Message id is extist! id:${id}`);
    else MESSAGE_POOL._messagemap.set(id, type);
  },
};

/** All declared records and messages, for the server and for tools. */
export const declared = { records: new Map<string, RecordClass>(), messages: new Map<string, MessageClass>() };

/** Registers all records and messages that a module's file exports. */
export function RegisterMessages(file: Record<string, unknown>): void {
  for (const [name, type] of Object.entries(file)) {
    if (typeof type !== 'function' || !('fields' in type)) continue;
    SetName(type, name);
    if (!('id' in type)) {
      declared.records.set(name, type as unknown as RecordClass);
      continue;
    }
    const message = type as unknown as MessageClass;
    declared.messages.set(name, message);
    if (message.direction === 'received') MESSAGE_POOL.Add(message.id, message as ReceivedClass);
  }
}
