/*
 * Builds the grid at its first use and again once the scene load time differs from the remembered
 * one, and advances the enabled agents in turn.
 */
namespace Engine;

/// <summary>The ground of the present scenes, and the agents that walk on it.</summary>
internal sealed class NavWays
{
    private readonly List<NavAgent> agents = [];
    private NavGrid? grid;
    private float sceneLoadedAt;

    public NavGrid Grid
    {
        get
        {
            float newest = Runtime.Current.Time.SceneLoadedAt;
            // The null check covers the first use and a call after Forget, when the load time may
            // be unchanged.
            if (grid is null || newest != sceneLoadedAt)
            {
                sceneLoadedAt = newest;
                grid = new NavGrid();
            }
            return grid;
        }
    }

    public void Forget() => grid = null;

    public void Add(NavAgent agent) => agents.Add(agent);

    public void Remove(NavAgent agent) => agents.Remove(agent);

    public void Advance(float seconds)
    {
        for (int i = 0; i < agents.Count; i++)
        {
            if (agents[i].IsActiveAndEnabled)
            {
                // Caught for each agent, so that one failure is logged and the rest still advance.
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
