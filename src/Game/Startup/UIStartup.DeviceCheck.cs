/*
 * Checks storage and memory before the start goes on, and warns the player if either is short.
 * CheckDevice either sets pIsCompatibilityCheckDone at once or opens a warning, and then OnDBClose
 * sets it. ProductStartup waits for that flag in its compatibility step. A warning only delays the
 * start: closing it continues the game.
 */
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class UIStartup
{
    private const long MEGABYTE = 1024 * 1024;

    /// <summary>Up to this amount of memory, in megabytes, the player is only told that it is less than a gigabyte.</summary>
    private const long MIN_SHOWN_MEMORY = 255;

    public LocaleString _InSufficientMemoryText = new(
        "For the BEST experience, we recommend a minimum of {X} of RAM and 4GB of available storage.  "
        + "Your device has {Y} of RAM --your game play experience may not be optimal and may be unstable.");
    /// <summary>
    /// The amount is written out in the text, so it has to be changed together with
    /// _RequiredStorageSpace.
    /// </summary>
    public LocaleString _InSufficientStorageText = new("Please make sure your device has 1 GB of storage space.");
    public string _LocaleMemoryES =
        "Para una experiencia ÓPTIMA, recomendamos un mínimo de {X} de RAM y 4GB de almacenamiento disponible.  "
        + "Su dispositivo tiene {Y} de RAM -- puede que su experiencia de juego no sea óptima y sea inestable.";
    public string _LocaleMemoryPT =
        "Para a MELHOR experiência, recomendamos um mínimo de {X} de RAM e 4 GB de espaço disponível em disco.  "
        + "Seu dispositivo tem {Y} de RAM; sua experiência de jogo pode não ser a melhor possível e pode apresentar instabilidade.";

    /// <summary>In megabytes.</summary>
    public long _RequiredStorageSpace = 1024;

    /// <summary>In megabytes.</summary>
    public float _DeviceMemoryRequired = 1230f;

    private bool mCompatibilityChecked;

    /// <summary>The open warning, or null. The start screen pauses until it is closed.</summary>
    private UIGenericDB? mGenericDB;

    /// <summary>Returns the language for a locale, out of those in which the start screen has its own texts.</summary>
    public static string GetLocalLanguage(string locale) =>
        locale.Contains("es", StringComparison.Ordinal) ? "es" : locale.Contains("pt", StringComparison.Ordinal) ? "pt" : "en-US";

    /// <summary>Continues the start when the player has closed the warning.</summary>
    public void OnDBClose()
    {
        ProductStartup.pIsCompatibilityCheckDone = true;
        UICursorManager.SetCursor("Loading", showHideSystemCursor: true);
        mGenericDB = null;
    }

    private void CheckDevice()
    {
        // Warns only if both kinds of storage are too small. The division drops fractions, so
        // 1023.9 megabytes count as 1023 and fall short of 1024.
        if (MobileUtilities.GetAvailableInternalMemory() / MEGABYTE < _RequiredStorageSpace
            && MobileUtilities.GetAvailableExternalMemory() / MEGABYTE < _RequiredStorageSpace)
        {
            ShowErrorDB(_InSufficientStorageText.GetLocalizedString());
            // The memory isn't checked after a storage warning, so the player sees at most one
            // warning.
            return;
        }
        long memory = MobileUtilities.GetEngineTotalDeviceMemory;
        // Both values are in megabytes: 1230 is enough, 1229 brings the warning.
        if (memory >= _DeviceMemoryRequired)
        {
            ProductStartup.pIsCompatibilityCheckDone = true;
            return;
        }
        UICursorManager.SetCursor("Arrow", showHideSystemCursor: true);
        ShowErrorDB(GetMemoryText(memory));
    }

    private string GetMemoryText(long memory)
    {
        // The built-in translations are used only while the text has no ID. Then "es-MX" gives the
        // Spanish text, "pt-BR" the Portuguese one, and "fr-FR" falls through to the default. With
        // an ID, the empty string leads to the default as well.
        string text = (_InSufficientMemoryText._ID == 0 ? GetLocalLanguage(Utilities.GetLocaleLanguage()) : "") switch
        {
            "es" => _LocaleMemoryES,
            "pt" => _LocaleMemoryPT,
            _ => _InSufficientMemoryText.GetLocalizedString(),
        };
        // FormatBytes is given bytes, hence the factor: 1230 megabytes become 1,289,748,480. The
        // cast applies before the multiplication and drops a fraction of a megabyte. For {Y}, 255
        // still gives the fixed words, while 256 is formatted as an amount.
        return text
            .Replace("{X}", MobileUtilities.FormatBytes((long)_DeviceMemoryRequired * MEGABYTE), StringComparison.Ordinal)
            .Replace("{Y}", memory <= MIN_SHOWN_MEMORY ? "less than 1Gb" : MobileUtilities.FormatBytes(memory * MEGABYTE), StringComparison.Ordinal);
    }

    /// <summary>
    /// Keeping the dialog in mGenericDB is what pauses the start screen, and OnDBClose is the
    /// callback that ends the pause.
    /// </summary>
    private void ShowErrorDB(string text) =>
        mGenericDB = GameUtilities.DisplayGenericDB("PfUIGenericDB", text, title: "", Owner, okMessage: nameof(OnDBClose));
}
