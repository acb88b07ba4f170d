namespace Brindlemoor.Consoles;

/// <summary>What a developer gives the player.</summary>
internal sealed record Gift(int Item, int Quantity)
{
    public const string FAILED = "ERROR: Not everything could be added.";

    private const int MOST_AT_ONCE = 25;

    /// <summary>Gives a few at a time, until all are given or the services refuse.</summary>
    /// <param name="onGiven">Told each entry that the services have.</param>
    /// <param name="then">Told whether all could be given.</param>
    public static void Give(CommonInventoryData inventory, Gift[] gifts, Action<UserItemData> onGiven, Action<bool> then)
    {
        if (gifts.Length == 0)
        {
            then(true);
            return;
        }
        Gift[] parcel = gifts[..Math.Min(gifts.Length, MOST_AT_ONCE)];
        List<(UserItemData Entry, int Quantity)> added = [];
        foreach (Gift gift in parcel)
        {
            inventory.AddItem(gift.Item, inCallback: (entry, _) => OnAdded(entry, gift.Quantity), inQuantity: gift.Quantity);
        }

        void OnAdded(UserItemData entry, int quantity)
        {
            added.Add((entry, quantity));
            if (added.Count == parcel.Length)
            {
                inventory.Save(OnSaved);
            }
        }

        void OnSaved(bool success, object? userData, CommonInventoryResponse? answer)
        {
            if (success)
            {
                added.ForEach(gift => onGiven(gift.Entry));
                Give(inventory, gifts[parcel.Length..], onGiven, then);
                return;
            }
            added.ForEach(gift => inventory.RemoveItem(gift.Entry, gift.Quantity));
            then(false);
        }
    }
}
