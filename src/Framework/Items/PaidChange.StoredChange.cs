namespace Veltrix.Items;

public partial class PaidChange
{
    /// <summary>The change as it is stored on the device.</summary>
    private sealed class StoredChange
    {
        private const string KEY = "paidChange";

        public int Entry { get; set; }

        public Dictionary<string, string> Attributes { get; set; } = [];

        /// <summary>The previous values; null for a key that did not exist.</summary>
        public Dictionary<string, string?> Before { get; set; } = [];

        public int Coins { get; set; }

        /// <summary>The item that is bought with the gems to pay; 0 if no gems are paid.</summary>
        public int GemItem { get; set; }

        /// <summary>The remaining units of each entry that is used up, by entry id.</summary>
        public Dictionary<int, int> Left { get; set; } = [];

        public string Note { get; set; } = "";

        /// <summary>The calls that are not answered yet, in order.</summary>
        public List<StoredCall> Calls { get; set; } = [];

        /// <summary>Whether the change was given up, so that the calls restore the previous state.</summary>
        public bool IsGivenUp { get; set; }

        public static StoredChange? Read(string user) => EncryptedStorage.Read<StoredChange>(KEY + user);

        public static void Remove(string user) => EncryptedStorage.Remove(KEY + user);

        public void Write(string user) => EncryptedStorage.Write(KEY + user, this);
    }
}
