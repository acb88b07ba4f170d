/*
 * Sets up what tests of clothing share: a running game, fake services, a bundle of models and a
 * bare figure that is registered as the player's own. The constructor starts the process before
 * anything else, since the services, bundles and scene objects belong to that game. A test then
 * calls Dress to load a record and FindRenderer to look at the outcome on the figure.
 */
using System.Text;

namespace Framework.Tests.Avatars;

/// <summary>A game with a figure, and a loaded bundle "wear" with clothes for it.</summary>
internal sealed class Wardrobe : IDisposable
{
    public Wardrobe()
    {
        Process = GameProcess.Begin(new RuntimeOptions(), typeof(UserInfo).Assembly);
        Services = new FakeServices();
        byte[] ball = Encoding.UTF8.GetBytes("<Object><MeshRenderer Shape=\"Ball\"/></Object>");
        LoadedBundles.Add(
            "RS_DATA/wear",
            ("Cap.template.xml", ball),
            ("Crown.template.xml", ball),
            ("Pad.template.xml", ball),
            ("Fin.template.xml", ball),
            ("Shirt.glb", ModelWriter.Column()),
            ("Boots.glb", ModelWriter.Column(2)));

        // The hat bone named here has to match the name of a bone created below, or hats would
        // have no parent on this figure.
        AvatarSettings.pInstance._BoneSettings.HAT_PARENT_BONE = "Head_J";
        Figure = new SceneObject("PfAvatar");
        new SceneObject("HairScale_J", new SceneObject("Head_J", Figure.Transform).Transform).Transform.LocalPosition = new Vector3(0f, 0.5f, 0f);
        foreach (string part in (string[])["Torso", "Legs", "Hair", "Head", "FootL", "FootR"])
        {
            // A new material per part keeps a change to one part from showing on the others.
            new SceneObject(part, Figure.Transform).Add<SkinRenderer>().Materials = [new Material { Shader = "Avatar" }];
        }
        AvAvatar.pObject = Figure;
    }

    public GameProcess Process { get; }

    public FakeServices Services { get; }

    public SceneObject Figure { get; }

    public static AvatarDataPart Part(string type, params string[] models) => new(type) { Geometries = models };

    /// <summary>Gives the player's own figure a record with these parts.</summary>
    public AvatarData.InstanceInfo Dress(params AvatarDataPart[] parts)
    {
        // The record begins with a part that carries the current version, followed by the caller's
        // parts in their order.
        var version = new AvatarDataPart(AvatarData.VERSION_PART_TYPE);
        version.SetVersion(AvatarData.VERSION);
        AvatarData.Init(new AvatarData { GenderType = Gender.Male, Part = [version, .. parts] }, "", "");
        // Init finishes only after pending responses are handled, so the instance is returned
        // after waiting and checking that it is ready.
        FakeServices.WaitForResponses(Process);
        Assert.True(AvatarData.pIsReady);
        return AvatarData.pInstanceInfo;
    }

    /// <summary>Returns the renderer of a part of the figure, or null if the figure doesn't have that part.</summary>
    public MeshRenderer? FindRenderer(string path)
    {
        Transform? part = Figure.Transform.Find(path);
        // Inactive objects are searched too, so a part that is merely hidden still yields its
        // renderer.
        return part == null ? null : part.Owner.GetBelow<MeshRenderer>(includeInactive: true);
    }

    public void Dispose()
    {
        // Released in reverse order of creation, so the services end while their process still
        // exists.
        Services.Dispose();
        Process.Dispose();
    }
}
