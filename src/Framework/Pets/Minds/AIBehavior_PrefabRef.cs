/*
 * Loads a prefab once, at the first OnStart or Think, attaches its copy below this node and passes
 * each Think on to the behaviour found in it.
 */
namespace Veltrix.Pet;

/// <summary>A node that loads a part of the behaviour tree from a prefab and runs it.</summary>
public class AIBehavior_PrefabRef : AIBehavior
{
    public string _PrefabName = "AI_Root_Pet";

    private AIBehavior? mChild;
    private bool mLoaded;

    public override void OnStart(AIActor Actor)
    {
        base.OnStart(Actor);
        LoadPrefab();
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        LoadPrefab();
        // Without a child the node stays ACTIVE, so its parent sees it as still running.
        return SetState(mChild == null ? AIBehaviorState.ACTIVE : mChild.Think(Actor));
    }

    private void LoadPrefab()
    {
        if (mLoaded)
        {
            return;
        }
        // Set before loading, so a failed load isn't repeated every frame.
        mLoaded = true;
        if (ResourceManager.LoadAssetFromResources(_PrefabName, typeof(SceneObject)) is SceneObject template)
        {
            SceneObject tree = Instantiate(template);
            tree.Transform.SetParent(Transform, keepWorldPlacement: false);
            mChild = tree.GetBelow<AIBehavior>();
        }
    }
}
