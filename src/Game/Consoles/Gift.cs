namespace Brindlemoor.Consoles;

/// <summary>An item that a console command gives the player.</summary>
internal sealed record Gift(int Item, int Quantity)
{
    public const string FAILED = "ERROR: Not everything could be added.";

    private const int MAX_GIFTS_PER_REQUEST = 25;

    /// <summary>Adds the gifts in batches of <see cref="MAX_GIFTS_PER_REQUEST"/> until all are added or the server refuses a batch.</summary>
    /// <param name="onGiven">Called with each inventory entry that the server has saved.</param>
    /// <param name="then">Called at the end with whether all gifts were added.</param>
    public static void Give(CommonInventoryData inventory, Gift[] gifts, Action<UserItemData> onGiven, Action<bool> then)
    {
        if (gifts.Length == 0)
        {
            then(true);
            return;
        }
        Gift[] batch = gifts[..Math.Min(gifts.Length, MAX_GIFTS_PER_REQUEST)];
        List<(UserItemData Entry, int Quantity)> added = [];
        foreach (Gift gift in batch)
        {
            inventory.AddItem(gift.Item, inCallback: (entry, _) => OnAdded(entry, gift.Quantity), inQuantity: gift.Quantity);
        }

        void OnAdded(UserItemData entry, int quantity)
        {
            added.Add((entry, quantity));
            if (added.Count == batch.Length)
            {
                inventory.Save(OnSaved);
            }
        }

        void OnSaved(bool success, object? userData, CommonInventoryResponse? response)
        {
            if (success)
            {
                added.ForEach(gift => onGiven(gift.Entry));
                Give(inventory, gifts[batch.Length..], onGiven, then);
                return;
            }
            added.ForEach(gift => inventory.RemoveItem(gift.Entry, gift.Quantity));
            then(false);
        }
    }
}
