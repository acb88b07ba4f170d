namespace Veltrix.Ui;

/// <summary>Replaces a text by its translation as soon as the translations are loaded, unless the text has been changed in the meantime.</summary>
[Requires(typeof(TextElement))]
public class TextLocalize : VlxBehaviour
{
    public int _TextID;

    private TextElement mText;

    protected override void OnCreated() => mText = Get<TextElement>()!;

    protected override void OnStarted()
    {
        if (_TextID > 0)
        {
            StartRoutine(Localize(mText.Text));
        }
    }

    private IEnumerator Localize(string defaultText)
    {
        while (!LocaleData.pIsReady)
        {
            yield return null;
        }
        if (mText.Text == defaultText)
        {
            mText.Text = StringTable.GetStringData(_TextID, defaultText);
        }
    }
}
