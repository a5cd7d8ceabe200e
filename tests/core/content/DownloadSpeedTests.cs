namespace Korvo.Tests.Core;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Tests.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class DownloadSpeedTests : IDisposable
{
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

        _fixture.Server.BytesPerFrame = 100;
        _fixture.Step(49, seconds: 0.1);
        Assert.Equal(1000, helper.DownloadSpeed);
        Assert.Equal(-1, GetSecondsForSixThousandBytes());
        _fixture.Step(1, seconds: 0.1);
        Assert.Equal(6, GetSecondsForSixThousandBytes());

        // The next average is only taken after another five seconds.
        _fixture.Server.BytesPerFrame = 200;
        _fixture.Step(20, seconds: 0.1);
        Assert.Equal(2000, helper.DownloadSpeed);
        Assert.Equal(6, GetSecondsForSixThousandBytes());
        helper.StopDownloadGetter();
    }
}
