/*
 * Keeps the agents to be moved and one shared grid, which is built at its first use and then
 * reused until DiscardGrid drops it.
 */
namespace Engine;

/// <summary>The ground of the loaded scenes, and the agents that walk on it.</summary>
internal sealed class NavSystem
{
    private readonly List<NavAgent> agents = [];
    private NavGrid? grid;

    public NavGrid Grid => grid ??= new NavGrid();

    public void DiscardGrid() => grid = null;

    public void Add(NavAgent agent) => agents.Add(agent);

    public void Remove(NavAgent agent) => agents.Remove(agent);

    public void Advance(float seconds)
    {
        // Indexing against the current Count lets agents be added or removed while one advances; a
        // foreach would throw.
        for (int i = 0; i < agents.Count; i++)
        {
            if (agents[i].IsActiveAndEnabled)
            {
                try
                {
                    agents[i].Advance(seconds);
                }
                catch (Exception failure)
                {
                    EngineLog.Exception(failure, agents[i]);
                }
            }
        }
    }
}
