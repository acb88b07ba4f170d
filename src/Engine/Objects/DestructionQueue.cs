namespace Engine;

/// <summary>Keeps destroyed objects until the end of the frame and then runs their last hooks.</summary>
internal sealed class DestructionQueue
{
    private readonly List<EngineObject> pending = [];

    public void Add(EngineObject target) => pending.Add(target);

    /// <summary>Runs the last hooks of one object now.</summary>
    public void FinishDestruction(EngineObject target)
    {
        pending.Remove(target);
        if (target.Life == Life.Doomed)
        {
            target.FinishDestruction();
        }
    }

    /// <summary>Runs the last hooks of all objects destroyed so far, including those that these hooks destroy.</summary>
    public void FinishAll()
    {
        for (int i = 0; i < pending.Count; i++)
        {
            if (pending[i].Life == Life.Doomed)
            {
                pending[i].FinishDestruction();
            }
        }
        pending.Clear();
    }
}
