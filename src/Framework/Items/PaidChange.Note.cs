using System.Text.Json;

namespace Veltrix.Items;

public partial class PaidChange
{
    /// <summary>What the device remembers. It is enciphered, since the calls carry the user's token.</summary>
    private sealed class Note
    {
        private const string KEY = "paidChange";

        public int Entry { get; set; }

        public Dictionary<string, string> Attributes { get; set; } = [];

        /// <summary>The values before; none for a key that was not there.</summary>
        public Dictionary<string, string?> Before { get; set; } = [];

        public int Coins { get; set; }

        public bool IsGemPaid { get; set; }

        /// <summary>How many units remain of each entry that is used up.</summary>
        public Dictionary<int, int> Left { get; set; } = [];

        /// <summary>The calls that are not answered yet, in their order.</summary>
        public List<KeptCall> Calls { get; set; } = [];

        /// <summary>The calls bring back what was before.</summary>
        public bool IsGivenUp { get; set; }

        public static Note? Read(string user)
        {
            string text = Runtime.Current.Store.GetText(KEY + user);
            if (text.Length == 0)
            {
                return null;
            }
            try
            {
                return JsonSerializer.Deserialize<Note>(TripleDES.DecryptUnicode(text, ProductConfig.pSecret) ?? "");
            }
            catch (Exception failure) when (failure is JsonException or ArgumentException)
            {
                VlxDebug.LogError("An unfinished change can't be read: " + failure.Message);
                Remove(user);
                return null;
            }
        }

        public static void Remove(string user) => Runtime.Current.Store.Remove(KEY + user);

        public void Write(string user) => Runtime.Current.Store.SetText(KEY + user, TripleDES.EncryptUnicode(JsonSerializer.Serialize(this), ProductConfig.pSecret) ?? "");
    }
}
