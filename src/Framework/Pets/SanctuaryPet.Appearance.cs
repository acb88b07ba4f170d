/*
 * Colours the pet's model from the colours in its record, in two ways. Materials that have the
 * three colour properties receive the values directly, while a model with colour masks gets a
 * texture painted from its own texture, the masks and the colours. InitLooks collects the
 * renderers on which both ways work, so it has to run before the other methods can change anything
 * visible. New colours come in through SetColors, which writes them to the record first and then
 * updates the materials from there. Without a record, nothing is applied.
 */
using System.Linq;
using Veltrix.Graphics;

namespace Veltrix.Pet;

// The pet's colours, which are shown by its materials or its texture.
public partial class SanctuaryPet
{
    public const string PRICOLOR = "_PrimaryColor";
    public const string SECCOLOR = "_SecondaryColor";
    public const string TERCOLOR = "_TertiaryColor";

    private const string SKIN = "_Skin", BUMP_MAP = "_BumpMap";
    private const int COLOR_PATCH_DATA_ID = 2014;

    /// <summary>
    /// The position in this array is also the colour's index in the record: 0 is primary, 1
    /// secondary, 2 tertiary. Keep the order in step with the arguments of SetColors.
    /// </summary>
    private static readonly string[] mColorNames = [PRICOLOR, SECCOLOR, TERCOLOR];

    /// <summary>The area of each colour; without masks, the pet keeps the texture of its model.</summary>
    public Texture[] _ColorMasks = [];

    // Drawn on top of a generated texture.
    public Texture? _ShadowTex;
    public Texture? _HighLightTex;

    private SkinRenderer[] mRenderers = [];

    /// <summary>
    /// Updates the record and the materials only. A generated texture keeps its old colours until
    /// InitTextureFromData runs again.
    /// </summary>
    public void SetColors(Color primary, Color secondary, Color tertiary, bool bSaveData)
    {
        if (pData is not { } data)
        {
            return;
        }
        data.SetColors([primary, secondary, tertiary]);
        UpdateShaders();
        if (bSaveData)
        {
            data.SaveData();
        }
    }

    /// <summary>Applies its colours to the materials. A pet without colours takes over those of its model.</summary>
    public void UpdateShaders()
    {
        if (pData is not { } data)
        {
            return;
        }
        // The negated comparison also catches a missing list: null >= 3 is false, so null, empty
        // and short lists all take the colours of the model.
        if (!(data.Colors?.Length >= mColorNames.Length))
        {
            SetColorsFromMaterial();
            return;
        }
        foreach (SkinRenderer part in mRenderers)
        {
            for (int i = 0; i < part.Materials.Count; i++)
            {
                for (int color = 0; color < mColorNames.Length; color++)
                {
                    if (part.Materials[i].Has(mColorNames[color]))
                    {
                        part.OwnMaterial(i).GetOrAddValue(mColorNames[color]).Color = data.GetColor(color);
                    }
                }
            }
        }
    }

    /// <summary>
    /// Within a part, a later material overrides an earlier one, and a property that no material
    /// has stays white. The result is saved at once.
    /// </summary>
    public void SetColorsFromMaterial()
    {
        Color[] colors = [Color.White, Color.White, Color.White];
        foreach (SkinRenderer part in mRenderers)
        {
            foreach (Material material in part.Materials)
            {
                for (int i = 0; i < colors.Length; i++)
                {
                    colors[i] = material.Has(mColorNames[i]) ? material.GetOrAddValue(mColorNames[i]).Color : colors[i];
                }
            }
            // A primary colour that is still white counts as not found, so the next part is
            // searched. Secondary and tertiary colours found so far are kept unless that part has
            // its own.
            if (colors[0] != Color.White)
            {
                break;
            }
        }
        SetColors(colors[0], colors[1], colors[2], bSaveData: true);
    }

    /// <summary>Generates the texture from its colours, and applies it.</summary>
    public void InitTextureFromData()
    {
        if (pData is not { } data)
        {
            return;
        }
        if (data.Colors is { Length: > 0 } colors)
        {
            (data.pTexture, data.pTextureBMP) = (GenerateTexture(colors), null);
        }
        // Without new colours, a texture already in the record is applied. If it is null, the
        // model's texture stays.
        if (data.pTexture != null)
        {
            Array.ForEach(mRenderers, part => SetSkinTexture(part, data.pTexture));
        }
    }

    /// <summary>Returns null if there are no colour masks.</summary>
    public Texture? GenerateTexture(RaisedPetColor[] colors)
    {
        Texture? model = Utilities.GetObjectTexture(gameObject, 0);
        if (_ColorMasks.Length == 0 || model == null)
        {
            return null;
        }
        var result = new Bitmap(new Texture(model.Width, model.Height, name: model.Name));
        new Bitmap(model).BlitTo(result, 0, 0);
        var colorLayer = new Bitmap("color", model.Width, model.Height, c: true, Color.Clear);
        var fullArea = new Rect(0f, 0f, model.Width, model.Height);
        for (int i = 0; i < _ColorMasks.Length; i++)
        {
            // A mask belongs to the colour whose Order equals the mask's index, wherever that
            // colour stands in the list; of duplicates, the last wins. A mask without a colour
            // leaves its area as it is.
            if (Array.FindLast(colors, color => color.Order == i) is not { } color)
            {
                continue;
            }
            colorLayer.Clear(new Color(color.Red, color.Green, color.Blue));
            // The layer is filled with one flat colour and takes only its alpha from the mask, so
            // the blend below tints just the masked area. Where masks overlap, the later one lies
            // on top.
            Draw(_ColorMasks[i], colorLayer, BlendOp.NONE, BlendOp.REPLACE);
            colorLayer.SetBlendMode(BlendOp.USEALPHA, BlendOp.NONE, RepeatMode.STAMP);
            colorLayer.BlitTo(result, 0, 0);
        }
        Draw(_HighLightTex, result, BlendOp.OVERLAY, BlendOp.NONE);
        Draw(_ShadowTex, result, BlendOp.MULTIPLY, BlendOp.NONE);
        result.Apply();
        return result.GetTexture();

        void Draw(Texture? picture, Bitmap target, BlendOp colorOp, BlendOp alphaOp)
        {
            if (picture != null)
            {
                var source = new Bitmap(picture);
                source.SetBlendMode(colorOp, alphaOp, RepeatMode.STAMP);
                // Stretches the whole picture over the target, so masks and overlays may differ in
                // size from the model's texture.
                source.BlitTo(target, new Rect(0f, 0f, picture.Width, picture.Height), fullArea);
            }
        }
    }

    /// <summary>Takes over the pet colours that are stored in the user's pair data.</summary>
    public void PatchUpdateFerrunFromPairData() => PairData.Load(COLOR_PATCH_DATA_ID, PatchPairDataHandler);

    private void PatchPairDataHandler(PairData? pairData, object? userData)
    {
        // The pet may have been destroyed while the data was loading. Only the primary colour
        // decides whether colours are stored; an unreadable secondary or tertiary one becomes
        // white.
        if (this != null && pairData is not null && pairData.GetValue("Color_PrimaryFerrunC") is not (PairData.VALUE_NOT_DEFINED or PairData.LIST_NOT_VALID))
        {
            SetColors(
                PatchGetPairDataColor(pairData, "Color_PrimaryFerrunC"),
                PatchGetPairDataColor(pairData, "Color_SecondaryFerrunC"),
                PatchGetPairDataColor(pairData, "Color_TertiaryFerrunC"),
                bSaveData: true);
        }
    }

    /// <summary>Returns white if the value is not a colour.</summary>
    public static Color PatchGetPairDataColor(PairData pairData, string key) =>
        HexUtil.HexToColor(pairData.GetValue(key), out Color color) ? color : Color.White;

    private void InitLooks(bool noHat)
    {
        // Of several parts with the same name, only the last one is kept.
        mRenderers = [.. GetAllBelow<SkinRenderer>().Reverse().DistinctBy(static part => part.Name)];
        InitTextureFromData();
        UpdateAccessories(noHat);
        UpdateShaders();
    }

    private static void SetSkinTexture(MeshRenderer part, Texture? texture)
    {
        for (int i = 0; i < part.Materials.Count; i++)
        {
            // A material with its own skin property gets the texture there, any other as its main
            // texture.
            if (part.Materials[i].Has(SKIN))
            {
                part.OwnMaterial(i).GetOrAddValue(SKIN).Texture = texture;
            }
            else
            {
                part.OwnMaterial(i).Texture = texture;
            }
        }
    }
}
