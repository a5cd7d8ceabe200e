namespace Korvo.Tests.Logging;

using System.Text;
using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;

/// <summary>What leaves the whole client on its way from the first frame into the town.</summary>
[Collection(nameof(OneClient))]
public sealed class PrivacyTests : IDisposable
{
    readonly RecordedServices _services = new();
    readonly ClientServerPair _pair = new();
    readonly List<string> _datagrams = [];
    readonly string _events = Path.GetTempFileName();

    public PrivacyTests()
    {
        EventRecorder.File = _events;
        Lanes.Datagram = new InlineDatagramLane((_, _, data) => _datagrams.Add(Encoding.UTF8.GetString(data)));
    }

    public void Dispose()
    {
        EventRecorder.File = null;
        File.Delete(_events);
        _pair.Dispose();
        _services.Dispose();
    }

    /// <summary>The pair's log hears the records before any secret is blanked in them.</summary>
    [Fact]
    public void NobodyIsToldTheTokenOrTheGuestsKey()
    {
        _pair.StartGame();
        EventRecorder.File = null;
        string[] events = File.ReadAllLines(_events);
        Assert.Contains(events, line => line.Contains("analytics: user_info"));
        Assert.Contains(_datagrams, line => line.Contains("&&INIT&&InitCompleted&&"));
        Assert.Matches(@"; vr:\d", _datagrams[0]);

        string[] secrets = [_pair.Get<MetaServerToken>().Token, _pair.Get<LoginData>().DeviceId, "***"];
        foreach (string secret in secrets)
            Assert.DoesNotContain(
                [.. _pair.Log, .. _datagrams, .. _services.Heard, .. events],
                line => line.Contains(secret)
            );
    }

    [Fact]
    public void StatisticsStayDeclinedFromTheFirstFrameOfTheNextStart()
    {
        _pair.Get<ClientSettingsController>().ChangeSetting(ClientSettingType.SendStatistic, false);
        // A new process knows nothing but the preferences.
        VantorLog.Reset();
        OutsideServices.IsStatisticsAllowed = true;
        _pair.StartGame();

        EventRecorder.File = null;
        Assert.Empty(File.ReadAllLines(_events));
        Assert.Empty(_services.Heard);
        Assert.Contains("&&LogIn&&Init&&", Assert.Single(_datagrams));
    }
}
