using System.Threading;

namespace Desktop.Tests;

public sealed class SoundDeviceTests
{
    /// <summary>An open device costs power, and keeps some computers from going to sleep.</summary>
    [Fact]
    public void The_device_is_closed_while_the_game_is_paused()
    {
        var output = new SilentOutput();
        var device = new SoundDevice(() => output);
        WaitUntil(true);
        device.Mixer.IsPaused = true;
        WaitUntil(false);
        device.Mixer.IsPaused = false;
        WaitUntil(true);
        device.Dispose();
        WaitUntil(false);
        Assert.True(device.Mixer.IsSilenced, "The sound broke off.");

        void WaitUntil(bool isConnected) =>
            Assert.True(SpinWait.SpinUntil(() => output.IsConnected == isConnected, TimeSpan.FromSeconds(20)), $"Never {(isConnected ? "opened" : "closed")}");
    }

    /// <summary>Otherwise, all sounds since the start of the game would be heard at once when the device opens.</summary>
    [Fact]
    public void Sounds_continue_while_the_device_takes_long_to_open()
    {
        using var isOpen = new ManualResetEventSlim();
        var device = new SoundDevice(() =>
        {
            isOpen.Wait();
            return null;
        });
        device.Mixer.IsPaused = true;
        bool hasFadedOut = SpinWait.SpinUntil(() => device.Mixer.IsSilenced, TimeSpan.FromSeconds(20));
        isOpen.Set();
        device.Dispose();
        Assert.True(hasFadedOut, "Nothing was mixed.");
    }

    /// <summary>Often has no room for more sound, like a real one.</summary>
    private sealed class SilentOutput : ISoundOutput
    {
        private readonly float[] block = new float[1024];
        private volatile bool isConnected;
        private int callCount;

        public bool IsConnected => isConnected;

        public void Connect() => isConnected = true;

        public bool TryPlayNext(VoiceMixer mixer)
        {
            if (isConnected && ++callCount % 5 == 0)
            {
                mixer.Mix(block);
            }
            Thread.Sleep(2);
            return isConnected;
        }

        public void Dispose() => isConnected = false;
    }
}
