using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The bar below a creature that is made: its name, and the way on.</summary>
public class UIWumbleCreationActionBar : UI
{
    public UIButton _NextButton;

    /// <summary>For players who have an account already.</summary>
    public UIButton _RecoverAccountButton;

    public UIEditBox _NameEditBox;

    public void Init(bool isFirstTime)
    {
    }

    public void EnableBack(bool enable)
    {
    }
}
