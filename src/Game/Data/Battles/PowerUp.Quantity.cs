namespace Brindlemoor.Battles;

public abstract partial class PowerUp
{
    private const int NOT_LOADED = -1;

    private int mQuantity = NOT_LOADED;

    /// <summary>How many the player can still use. A battle may allow fewer than the player owns.</summary>
    public int pQuantity
    {
        get
        {
            if (mQuantity == NOT_LOADED)
            {
                ReInitQuantity();
            }
            return mQuantity;
        }
        set => mQuantity = value;
    }

    public void ReInitQuantity() => mQuantity = CommonInventoryData.pInstance.GetQuantity(_Id);
}
