import { Fq } from '#engine/tool/fq';
import { ErrorText, ToolBase } from '#engine/tool/toolBase';

interface Task {
  func: (...params: any[]) => unknown;
  params: unknown[] | null | undefined;
  target: unknown;
  time: number;
  type: number;
}

/** A node of a ring; alone it is its own neighbour. */
export class ListNode<T> {
  pre: ListNode<T> = this;
  next: ListNode<T> = this;

  constructor(readonly data?: T) {}

  /** Links the node in right behind this one: behind the head, at the front of its queue. */
  Push(node: ListNode<T>): void {
    node.pre = this;
    node.next = this.next;
    this.next.pre = node;
    this.next = node;
  }

  UnLink(): void {
    this.pre.next = this.next;
    this.next.pre = this.pre;
    this.pre = this.next = this;
  }
}

/** Spreads work over several frames, `MAX_RUN_TIME` ms in each: the most urgent queue first, in it the newest task. */
export const TimeTaskMgr = {
  FIRST_PRIORITY: 1,
  NORMAL_PRIORITY: 2,
  SINGLE_PRIORITY: 4,
  LOW_PRIORITY: 3,
  MAX_RUN_TIME: 6,
  /** Dropped when the map changes or the player logs out. */
  TYPE_SCENE: 1,

  _firstTask: new ListNode<Task>(),
  _normalTask: new ListNode<Task>(),
  _singleTask: new ListNode<Task>(),
  _lowTask: new ListNode<Task>(),
  /** The next node in `RunTask`, kept here since a task may remove that node. */
  _nextNode: null as ListNode<Task> | null,

  AddTask(
    priority: number | undefined,
    func: (...params: any[]) => unknown,
    params?: unknown[] | null,
    target?: unknown,
    delay = 0,
    type = 0,
  ): void {
    const time = ToolBase.GetTimer() + delay;
    TimeTaskMgr._QueueOf(priority).Push(
      new ListNode<Task>({ func, params, target, time, type: type || TimeTaskMgr.TYPE_SCENE }),
    );
  },

  _QueueOf(priority: number | undefined): ListNode<Task> {
    if (priority === TimeTaskMgr.FIRST_PRIORITY) return TimeTaskMgr._firstTask;
    if (priority === TimeTaskMgr.NORMAL_PRIORITY) return TimeTaskMgr._normalTask;
    if (priority === TimeTaskMgr.SINGLE_PRIORITY) return TimeTaskMgr._singleTask;
    return TimeTaskMgr._lowTask;
  },

  OnFrame(): void {
    const endTime = ToolBase.GetTimer() + TimeTaskMgr.MAX_RUN_TIME;
    TimeTaskMgr.RunTask(endTime, TimeTaskMgr.FIRST_PRIORITY) ||
      TimeTaskMgr.RunTask(endTime, TimeTaskMgr.NORMAL_PRIORITY) ||
      TimeTaskMgr.RunTask(endTime, TimeTaskMgr.SINGLE_PRIORITY) ||
      TimeTaskMgr.RunTask(endTime, TimeTaskMgr.LOW_PRIORITY);
  },

  /** Runs the due tasks of one queue; true when the frame's time is used up. */
  RunTask(endTime: number, priority: number): boolean {
    const head = TimeTaskMgr._QueueOf(priority);
    let node = head.next;
    while (node !== head) {
      TimeTaskMgr._nextNode = node.next;
      const { func, params, target, time } = node.data!;
      if (time < ToolBase.GetTimer()) {
        node.UnLink();
        try {
          params ? func.apply(target, params) : func.call(target);
        } catch (error) {
          Fq.Error(ErrorText('TimeTaskMgr RunTask error:', error));
        }
      }
      node = TimeTaskMgr._nextNode;
      TimeTaskMgr._nextNode = null;
      if (ToolBase.GetTimer() > endTime) return true;
    }
    return false;
  },

  RemoveTaskByType(type: number): void {
    for (const head of [TimeTaskMgr._firstTask, TimeTaskMgr._normalTask, TimeTaskMgr._singleTask, TimeTaskMgr._lowTask])
      for (let node = head.next; node !== head; ) {
        const { next } = node;
        if (node.data!.type === type) {
          if (TimeTaskMgr._nextNode === node) TimeTaskMgr._nextNode = next;
          node.UnLink();
        }
        node = next;
      }
  },
};
