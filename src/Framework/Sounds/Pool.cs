namespace Veltrix.Sounds;

/// <summary>Kind of sounds in a pool; the player can turn off each kind.</summary>
public enum PoolGroup
{
    MUSIC,
    SOUND,
}

/// <summary>A pool that is muted when the player turns off its group.</summary>
public class PoolInfo
{
    public string _Name = "";
    public PoolGroup _Group;
}

public partial class SoundChannel
{
    /// <summary>A named group of channels, from which sounds acquire a free one.</summary>
    public sealed class Pool(string name)
    {
        public string pName { get; } = name;

        /// <summary>The channels in the order in which they were added.</summary>
        public List<SoundChannel> pChannels { get; } = [];

        /// <summary>
        /// Returns a free channel. If all are in use, takes over the one with the lowest priority (the oldest of these), provided
        /// that this is below <paramref name="priority"/> or <paramref name="force"/> is set; otherwise returns null.
        /// </summary>
        public SoundChannel? AcquireChannel(int priority, bool force)
        {
            SoundChannel? chosen = null;
            foreach (SoundChannel channel in pChannels)
            {
                if (channel == null)
                {
                    continue;
                }
                if (!channel.pInUse)
                {
                    chosen = channel;
                    break;
                }
                if (chosen == null || channel.pPriority < chosen.pPriority || (channel.pPriority == chosen.pPriority && channel.pUseTime < chosen.pUseTime))
                {
                    chosen = channel;
                }
            }
            if (chosen == null || (chosen.pInUse && chosen.pPriority >= priority && !force))
            {
                return null;
            }
            chosen.Acquire();
            chosen.pPriority = priority;
            return chosen;
        }

        public SoundChannel? FindChannel(string channelName) => pChannels.Find(channel => channel != null && channel.pName == channelName);

        /// <summary>Calls the action for every channel that still exists. The action may change the pool.</summary>
        public void ForEach(Action<SoundChannel> action)
        {
            foreach (SoundChannel channel in pChannels.ToArray())
            {
                if (channel != null)
                {
                    action(channel);
                }
            }
        }
    }
}
