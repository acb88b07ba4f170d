namespace Engine;

/// <summary>Keeps destroyed objects until the end of the frame and then runs their last hooks.</summary>
internal sealed class Graveyard
{
    private readonly List<EngineObject> doomed = [];

    public void Add(EngineObject target) => doomed.Add(target);

    /// <summary>Runs the last hooks of one object now.</summary>
    public void Bury(EngineObject target)
    {
        doomed.Remove(target);
        if (target.Life == Life.Doomed)
        {
            target.Finish();
        }
    }

    /// <summary>Runs the last hooks of everything destroyed so far, and of what these hooks destroy.</summary>
    public void BuryAll()
    {
        for (int i = 0; i < doomed.Count; i++)
        {
            if (doomed[i].Life == Life.Doomed)
            {
                doomed[i].Finish();
            }
        }
        doomed.Clear();
    }
}
