using System.Threading;

namespace Support;

public static class Allocations
{
    /// <summary>
    /// The fewest bytes that a number of frames in a row took. Several rounds are looked at, for the runtime boxes values that it
    /// would not need to until it has compiled the code for good, which happens at its own time.
    /// </summary>
    public static long LeastOf(Action<int> frame)
    {
        long least = long.MaxValue;
        for (int round = 0; round < 50 && least > 0; round++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < 60; i++)
            {
                frame(i);
            }
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
            Thread.Sleep(least > 0 ? 10 : 0);
        }
        return least;
    }
}
