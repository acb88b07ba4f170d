namespace Veltrix.Avatars;

/// <content>The suits in which a figure glides, and the buttons for them.</content>
public partial class AvatarController
{
    /// <summary>Whether a suit may be offered to be taken off.</summary>
    public bool pCanGlide { get; set; } = true;

    /// <summary>Has the shop's suits fetched, for whoever has none.</summary>
    public void GetFlightSuitItems()
    {
    }

    public bool IsFlightSuitEquipped() => false;

    public void SetWingsShown(bool wingsEnabled)
    {
    }

    public bool IsAllowedToGlide() => false;

    /// <summary>Remembers the suit for the next glide; without one, looks up the last.</summary>
    public void SetLastEquippedFlightSuit(ItemData? inItem)
    {
    }

    public ItemData? GetLastUsedFlightSuit() => null;

    /// <summary>Whether the figure is high enough for a glide.</summary>
    public bool AboveGlideModeHeight() => !(transform.Position.Y - Utilities.GetGroundHeight(transform.Position, float.PositiveInfinity) <= _GlideModeAutoHeight);

    public void ShowSoarButton(bool inShow)
    {
    }

    public void EnableRemoveButton(bool inEnable)
    {
    }

    public void ProcessRemoveButton()
    {
    }

    /// <summary>Shows the buttons for a glide where one can begin or has ended.</summary>
    private void OfferGlide()
    {
    }
}
