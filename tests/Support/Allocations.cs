using System.Threading;

namespace Support;

public static class Allocations
{
    /// <summary>
    /// Returns the smallest number of bytes that a round of 60 frames has allocated. Up to 50 rounds are measured, because the
    /// runtime itself allocates memory until it has fully optimised the code.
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
