using System.Linq;
using Veltrix.Graphics;

namespace Veltrix.Pet;

// Its colours, as its materials or its texture show them.
public partial class SanctuaryPet
{
    public const string PRICOLOR = "_PrimaryColor";
    public const string SECCOLOR = "_SecondaryColor";
    public const string TERCOLOR = "_TertiaryColor";

    private const string SKIN = "_Skin", BUMP_MAP = "_BumpMap";
    private const int COLOR_PATCH = 2014;

    private static readonly string[] mColorNames = [PRICOLOR, SECCOLOR, TERCOLOR];

    /// <summary>Where each colour lies; without them it keeps the texture of its model.</summary>
    public Texture[] _ColorMasks = [];

    // Laid over a painted texture.
    public Texture? _ShadowTex;
    public Texture? _HighLightTex;

    private SkinRenderer[] mRenderers = [];

    /// <summary>Gives it other colours.</summary>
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

    /// <summary>Shows its colours. A pet that has none takes those of its model.</summary>
    public void UpdateShaders()
    {
        if (pData is not { } data)
        {
            return;
        }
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
                        part.OwnMaterial(i).Value(mColorNames[color]).Color = data.GetColor(color);
                    }
                }
            }
        }
    }

    public void SetColorsFromMaterial()
    {
        Color[] colors = [Color.White, Color.White, Color.White];
        foreach (SkinRenderer part in mRenderers)
        {
            foreach (Material material in part.Materials)
            {
                for (int i = 0; i < colors.Length; i++)
                {
                    colors[i] = material.Has(mColorNames[i]) ? material.Value(mColorNames[i]).Color : colors[i];
                }
            }
            if (colors[0] != Color.White)
            {
                break;
            }
        }
        SetColors(colors[0], colors[1], colors[2], bSaveData: true);
    }

    /// <summary>Paints the texture of its colours.</summary>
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
        if (data.pTexture != null)
        {
            Array.ForEach(mRenderers, part => SetSkinTexture(part, data.pTexture));
        }
    }

    /// <summary>None without masks.</summary>
    public Texture? GenerateTexture(RaisedPetColor[] colors)
    {
        Texture? model = Utilities.GetObjectTexture(gameObject, 0);
        if (_ColorMasks.Length == 0 || model == null)
        {
            return null;
        }
        var painted = new Bitmap(new Texture(model.Width, model.Height, name: model.Name));
        new Bitmap(model).BlitTo(painted, 0, 0);
        var coat = new Bitmap("color", model.Width, model.Height, c: true, Color.Clear);
        var whole = new Rect(0f, 0f, model.Width, model.Height);
        for (int i = 0; i < _ColorMasks.Length; i++)
        {
            if (Array.FindLast(colors, color => color.Order == i) is not { } color)
            {
                continue;
            }
            coat.Clear(new Color(color.Red, color.Green, color.Blue));
            Lay(_ColorMasks[i], coat, BlendOp.NONE, BlendOp.REPLACE);
            coat.SetBlendMode(BlendOp.USEALPHA, BlendOp.NONE, RepeatMode.STAMP);
            coat.BlitTo(painted, 0, 0);
        }
        Lay(_HighLightTex, painted, BlendOp.OVERLAY, BlendOp.NONE);
        Lay(_ShadowTex, painted, BlendOp.MULTIPLY, BlendOp.NONE);
        painted.Apply();
        return painted.GetTexture();

        void Lay(Texture? picture, Bitmap target, BlendOp colorOp, BlendOp alphaOp)
        {
            if (picture != null)
            {
                var drawn = new Bitmap(picture);
                drawn.SetBlendMode(colorOp, alphaOp, RepeatMode.STAMP);
                drawn.BlitTo(target, new Rect(0f, 0f, picture.Width, picture.Height), whole);
            }
        }
    }

    /// <summary>Takes over the colours that the user once gave to a pet elsewhere.</summary>
    public void PatchUpdateFerrunFromPairData() => PairData.Load(COLOR_PATCH, PatchPairDataHandler);

    private void PatchPairDataHandler(PairData? pairData, object? userData)
    {
        if (this != null && pairData is not null && pairData.GetValue("Color_PrimaryFerrunC") is not (PairData.VALUE_NOT_DEFINED or PairData.LIST_NOT_VALID))
        {
            SetColors(PatchGetPairDataColor(pairData, "Color_PrimaryFerrunC"), PatchGetPairDataColor(pairData, "Color_SecondaryFerrunC"), PatchGetPairDataColor(pairData, "Color_TertiaryFerrunC"), bSaveData: true);
        }
    }

    /// <summary>White for a value that is no colour.</summary>
    public static Color PatchGetPairDataColor(PairData pairData, string key) => HexUtil.HexToColor(pairData.GetValue(key), out Color color) ? color : Color.White;

    private void InitLooks(bool noHat)
    {
        mRenderers = [.. GetAllBelow<SkinRenderer>().Reverse().DistinctBy(static part => part.Name)];
        InitTextureFromData();
        UpdateAccessories(noHat);
        UpdateShaders();
    }

    private static void SetSkinTexture(MeshRenderer part, Texture? texture)
    {
        for (int i = 0; i < part.Materials.Count; i++)
        {
            if (part.Materials[i].Has(SKIN))
            {
                part.OwnMaterial(i).Value(SKIN).Texture = texture;
            }
            else
            {
                part.OwnMaterial(i).Texture = texture;
            }
        }
    }
}
