/** Who has spent less gold in a week isn't on the festival's board. */
export const least = 300;
