/*
 * Checks DownloadSpeedHelper with a throttled server and frames of 0.1 seconds, so that ten frames
 * make one measured second. DownloadSpeed follows the latest second, while GetTime divides the
 * remaining bytes by an average that is renewed every five seconds.
 */
namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class DownloadSpeedTests : IDisposable
{
    /// <summary>
    /// The steps below take 2,000 + 3,000 + 10,000 = 15,000 bytes. The download must be larger, or
    /// the speed would drop early.
    /// </summary>
    readonly ContentFixture _fixture = new("* Tutorial", ("a.txt", PackDownloadTests.CreateNoise(60_000)));

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void The_remaining_time_is_estimated_from_the_average_speed_of_five_seconds()
    {
        _fixture.Build();
        _fixture.StartClient();
        var helper = new DownloadSpeedHelper();
        ResourceManager.Instance.Download("Tutorial");
        helper.StartDownloadGetter();
        Clock.TimeScale = 3; // the playback speed of a battle must not count
        long GetSecondsForSixThousandBytes() => helper.GetTime(10_000, 4_000);

        // Four slow seconds and a fast one. Each has ten frames.
        _fixture.Server.BytesPerFrame = 50;
        _fixture.Step(40, seconds: 0.1);
        Assert.Equal(500, helper.DownloadSpeed);
        _fixture.Server.BytesPerFrame = 300;
        _fixture.Step(9, seconds: 0.1);
        // After 4.9 seconds there is no average yet, which is reported as -1.
        Assert.Equal(-1, GetSecondsForSixThousandBytes());
        _fixture.Step(1, seconds: 0.1);
        Assert.Equal(3000, helper.DownloadSpeed);
        // (2,000 + 3,000) / 5 = 1,000 bytes per second, so 6,000 bytes take 6 seconds.
        const int average = (4 * 500 + 3000) / 5;
        Assert.Equal(6000 / average, GetSecondsForSixThousandBytes());

        // The next average is only taken after another five seconds.
        _fixture.Server.BytesPerFrame = 200;
        _fixture.Step(49, seconds: 0.1);
        Assert.Equal(2000, helper.DownloadSpeed);
        // The speed is already 2,000, but the estimate stays at 6 seconds until the next frame
        // completes the interval and makes it 3.
        Assert.Equal(6000 / average, GetSecondsForSixThousandBytes());
        _fixture.Step(1, seconds: 0.1);
        Assert.Equal(6000 / 2000, GetSecondsForSixThousandBytes());
        helper.StopDownloadGetter();
    }
}
