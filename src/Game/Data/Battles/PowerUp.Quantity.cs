namespace Brindlemoor.Battles;

public abstract partial class PowerUp
{
    private const int UNREAD = -1;

    private int mQuantity = UNREAD;

    /// <summary>How many the player can still use; a battle may allow less than are owned.</summary>
    public int pQuantity
    {
        get
        {
            if (mQuantity == UNREAD)
            {
                ReInitQuantity();
            }
            return mQuantity;
        }
        set => mQuantity = value;
    }

    public void ReInitQuantity() => mQuantity = CommonInventoryData.pInstance.GetQuantity(_Id);
}
