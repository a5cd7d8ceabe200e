/*
 * Checks how PerformanceController reacts to a low battery and to low memory. Each test puts a
 * WeakMachine into the static SystemInfo.Current and then calls Run, which creates the controller
 * and plays the given number of seconds on the simulated Clock. The results are read from the
 * shared settings or from signals on the bus. Dispose puts the earlier SystemInfo back, because
 * other tests use the same static property.
 */
namespace Korvo.Tests.App;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

public class PerformanceTests : IDisposable
{
    sealed class WeakMachine(float battery, bool notCharging, bool memoryLow) : SystemInfo
    {
        public override float BatteryLevel => battery;
        public override bool IsBatteryNotCharging => notCharging;
        public override bool IsMemoryLow => memoryLow;
    }

    readonly SystemInfo _before = SystemInfo.Current;
    readonly GameMessenger _bus = new();
    readonly ClientSettingsController _settings = new(null, null, null, null, null, null);

    public void Dispose() => SystemInfo.Current = _before;

    void Run(int seconds)
    {
        Clock.Reset();
        using var controller = new PerformanceController(_bus, _settings);
        controller.Initialize();
        for (int i = 0; i < seconds; i++)
        {
            // One frame lasts a whole second, so 30 seconds take 30 frames.
            Clock.BeginFrame(TimeSpan.FromSeconds(1));
            Clock.RunTimersAndTweens();
        }
    }

    /// <summary>
    /// The first two rows give the limit in time: at 0.2, the settings drop after 30 seconds, but
    /// not after 29. A level of 0.15 changes nothing while the battery charges, and 0.21 is too
    /// high.
    /// </summary>
    [Theory]
    [InlineData(0.2f, true, 30, GraphicLevelTypes.Low, false)]
    [InlineData(0.2f, true, 29, GraphicLevelTypes.High, true)]
    [InlineData(0.15f, false, 60, GraphicLevelTypes.High, true)]
    [InlineData(0.21f, true, 60, GraphicLevelTypes.High, true)]
    // 0 and -1 are no battery levels.
    [InlineData(0f, true, 60, GraphicLevelTypes.High, true)]
    [InlineData(-1f, true, 60, GraphicLevelTypes.High, true)]
    public void A_low_battery_reduces_the_graphics_settings(
        float battery,
        bool notCharging,
        int seconds,
        GraphicLevelTypes graphics,
        bool hasFullFrameRate
    )
    {
        SystemInfo.Current = new WeakMachine(battery, notCharging, memoryLow: false);
        Run(seconds);
        Assert.Equal(graphics, _settings.GraphicLevel);

        // In spite of its name, this setting is true for the full frame rate.
        Assert.Equal(hasFullFrameRate, _settings.GetValueBool(ClientSettingType.FrameRateLimit));
    }

    [Fact]
    public void Low_memory_is_reported_only_once()
    {
        var signals = new List<string>();
        _bus.Subscribe<ClearHiddenUISignal>(_ => signals.Add("windows"));
        _bus.Subscribe<ReleaseSpritesSignal>(_ => signals.Add("sprites"));
        SystemInfo.Current = new WeakMachine(battery: -1, notCharging: false, memoryLow: true);
        Run(seconds: 120);
        Assert.Equal(["windows", "sprites"], signals);
    }
}
