namespace Veltrix.Sounds;

/// <summary>What a pool's sounds are, for the player's switches.</summary>
public enum PoolGroup
{
    MUSIC,
    SOUND,
}

/// <summary>A pool that one of the player's switches mutes.</summary>
public class PoolInfo
{
    public string _Name = "";
    public PoolGroup _Group;
}

public partial class SoundChannel
{
    /// <summary>Channels that serve the same purpose.</summary>
    public sealed class Pool(string name)
    {
        public string pName { get; } = name;

        /// <summary>The channels in the order in which they joined.</summary>
        public List<SoundChannel> pChannels { get; } = [];

        /// <summary>
        /// A free channel, else the one of least priority and longest use, if that has less priority than asked for or the
        /// request is forced.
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

        /// <summary>Does something with every living channel; the pool may change meanwhile.</summary>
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
