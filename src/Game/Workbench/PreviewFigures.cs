/*
 * Supplies simple figures and pets for trying on items. The wardrobe shows and colours parts of a
 * figure, and remembers kept items so that TakeOff can undo a trial and return to them. The kennel
 * makes coloured pets and remembers one accessory, which CopyPet loads and puts on the new pet.
 * What either remembers lives only in its fields.
 */
using System.Linq;
using Veltrix.Pet;
using Veltrix.Store;

namespace Brindlemoor.Workbench;

/// <summary>Dresses a simple figure: clothes are parts of it that are shown in the item's colour.</summary>
public class WorkbenchWardrobe : Component, IAvatarWardrobe
{
    public SceneObject _Figure;

    /// <summary>
    /// Maps an item's category to the name of a child of the figure; each name has to exist there,
    /// because the lookups don't expect a miss.
    /// </summary>
    private static readonly Dictionary<int, string> mParts = new() { [19] = "Hat", [12] = "Jacket", [14] = "Boots" };

    /// <summary>
    /// Keyed by part, so a newly kept hat replaces the old one and leaves the boots alone.
    /// </summary>
    private readonly Dictionary<string, ItemData> mKept = [];

    /// <summary>The player's own figure.</summary>
    public SceneObject? pOwn { get; set; }

    public bool CanWear(ItemData item) => PartOf(item) is not null;

    public SceneObject? MakeFigure()
    {
        SceneObject figure = Instantiate(_Figure);
        // A new figure starts in the kept clothes, because TakeOff also puts those back on.
        TakeOff(figure);
        return figure;
    }

    public void PutOn(SceneObject figure, ItemData item)
    {
        // An item without a part or a readable colour leaves the figure unchanged.
        if (PartOf(item) is { } name && Color.TryParse(item.GetAttribute("Color", ""), out Color color))
        {
            SceneObject part = figure.Transform.Find(name)!.Owner;
            part.IsActive = true;
            Array.ForEach(part.GetAllBelow<MeshRenderer>(), renderer => renderer.Color = color);
        }
    }

    public void TakeOff(SceneObject figure)
    {
        // All parts are hidden before the kept ones return; the other way round, the figure would
        // end up bare.
        foreach (string part in mParts.Values)
        {
            figure.Transform.Find(part)!.Owner.IsActive = false;
        }
        foreach (ItemData item in mKept.Values)
        {
            PutOn(figure, item);
        }
    }

    /// <summary>
    /// Only for items that CanWear accepts, since the part's name is the key and a dictionary
    /// refuses null.
    /// </summary>
    public void Keep(ItemData item) => mKept[PartOf(item)!] = item;

    public void Save()
    {
        if (pOwn != null)
        {
            // Stores nothing: it redraws the player's own figure with what has been kept.
            TakeOff(pOwn);
        }
    }

    /// <summary>
    /// The first category decides: 12 gives "Jacket", while an unlisted one or an empty list gives
    /// null.
    /// </summary>
    private static string? PartOf(ItemData item) => (item.Category ?? []).Select(static category => mParts.GetValueOrDefault(category.CategoryId)).FirstOrDefault();
}

/// <summary>Keeps simple pets: kinds differ in colour, and everything is worn on the back.</summary>
public class WorkbenchKennel : Component, IPetKeeper
{
    public SceneObject _Pet;
    public Color[] _Kinds = [];

    private ItemData? mWorn;

    public int? pPetTypeID => 1;

    public bool pIsBaby => false;

    public void CopyPet(Action<SceneObject?> whenMade) => MakePet(1, isGrown: true, pet =>
    {
        if (mWorn is not null)
        {
            ResourceManager.LoadAssetFromBundle(mWorn.AssetName, (_, _, _, model, _) => Dress(pet, model as SceneObject), typeof(SceneObject));
        }
        // Handed over without waiting for the model; Dress adds the accessory when that arrives.
        whenMade(pet);
    });

    public void MakePet(int petTypeID, bool isGrown, Action<SceneObject?> whenMade)
    {
        SceneObject pet = Instantiate(_Pet);
        pet.Transform.LocalScale *= isGrown ? 1f : 0.6f;
        foreach (MeshRenderer renderer in pet.Transform.Find("Fur")!.Owner.GetAllBelow<MeshRenderer>())
        {
            // Types start at 1 and repeat through the colours: with three kinds, types 1 and 4
            // both get index 0. At least one colour is needed.
            renderer.Color = _Kinds[(petTypeID - 1) % _Kinds.Length];
        }
        whenMade(pet);
    }

    public void SetAccessory(SceneObject pet, RaisedPetAccType type, SceneObject accessory)
    {
        Transform back = pet.Transform.Find("Back")!;
        // The back holds one accessory of whatever type, so the old one goes first.
        foreach (Transform worn in back)
        {
            Destroy(worn.Owner);
        }
        // The accessory keeps its local placement, so it sits relative to the back.
        accessory.Transform.SetParent(back, keepWorldPlacement: false);
    }

    public void GiveAccessory(RaisedPetAccType type, ItemData item) => mWorn = item;

    private void Dress(SceneObject? pet, SceneObject? model)
    {
        // By the time the model is loaded, the pet may be gone or already wear something newer,
        // which is left in place.
        if (pet != null && model != null && pet.Transform.Find("Back")!.ChildCount == 0)
        {
            SetAccessory(pet, RaisedPetAccType.Saddle, Instantiate(model));
        }
    }
}
