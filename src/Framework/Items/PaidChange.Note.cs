namespace Veltrix.Items;

public partial class PaidChange
{
    /// <summary>What the device remembers.</summary>
    private sealed class Note
    {
        private const string KEY = "paidChange";

        public int Entry { get; set; }

        public Dictionary<string, string> Attributes { get; set; } = [];

        /// <summary>The values before; none for a key that was not there.</summary>
        public Dictionary<string, string?> Before { get; set; } = [];

        public int Coins { get; set; }

        /// <summary>Stands for the gems that are paid; 0 where none are.</summary>
        public int GemItem { get; set; }

        /// <summary>How many units remain of each entry that is used up.</summary>
        public Dictionary<int, int> Left { get; set; } = [];

        /// <summary>The calls that are not answered yet, in their order.</summary>
        public List<KeptCall> Calls { get; set; } = [];

        /// <summary>The calls bring back what was before.</summary>
        public bool IsGivenUp { get; set; }

        public static Note? Read(string user) => KeptNote.Read<Note>(KEY + user);

        public static void Remove(string user) => KeptNote.Remove(KEY + user);

        public void Write(string user) => KeptNote.Write(KEY + user, this);
    }
}
