namespace Korvo.Tests.Logging;

using System.Text;
using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;

/// <summary>What the client sends to others, from the first frame until the player is in the town.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PrivacyTests : IDisposable
{
    readonly ServiceRecorder _services = new();
    readonly ClientServerPair _pair = new();
    readonly List<string> _datagrams = [];
    readonly string _eventFile = Path.GetTempFileName();

    public PrivacyTests()
    {
        EventRecorder.File = _eventFile;
        AsyncServices.Datagram = new InlineDatagramTransport(
            (_, _, data) => _datagrams.Add(Encoding.UTF8.GetString(data))
        );
    }

    public void Dispose()
    {
        EventRecorder.File = null;
        File.Delete(_eventFile);
        _pair.Dispose();
        _services.Dispose();
    }

    string[] CloseAndReadEventFile()
    {
        EventRecorder.File = null;
        return File.ReadAllLines(_eventFile);
    }

    [Fact]
    public void Logs_and_events_never_contain_the_token_or_the_guest_key()
    {
        _pair.StartGame();
        string[] events = CloseAndReadEventFile();
        string[] lines = [.. _pair.Log, .. _datagrams, .. _services.Calls, .. events];

        string token = _pair.GetService<MetaServerToken>().Token;
        string guestKey = _pair.GetService<LoginData>().DeviceId;
        const string removedSecret = "***"; // Replaces secrets in what is sent, so it shows that code tries to log one.
        foreach (string secret in (string[])[token, guestKey, removedSecret])
            Assert.DoesNotContain(lines, line => line.Contains(secret));
    }

    [Fact]
    public void The_whole_start_is_logged_and_reported()
    {
        _pair.StartGame();
        Assert.Matches(@"&&LogIn&&Init&&.*; vr:\d", _datagrams[0]); // With the version of the game.
        Assert.Contains(_datagrams, line => line.Contains("&&INIT&&InitCompleted&&"));
        Assert.Contains(CloseAndReadEventFile(), line => line.Contains("analytics: user_info"));
    }

    [Fact]
    public void Declined_statistics_stay_off_from_the_first_frame_after_a_restart()
    {
        _pair.GetService<ClientSettingsController>().ChangeSetting(ClientSettingType.SendStatistic, false);
        // A new process only knows the saved preferences.
        VantorLog.Reset();
        OutsideServices.IsStatisticsAllowed = true;
        _pair.StartGame();

        Assert.Empty(CloseAndReadEventFile());
        Assert.Empty(_services.Calls);
        // Only the start of the log session is reported, because the setting does not apply to it.
        Assert.Contains("&&LogIn&&Init&&", Assert.Single(_datagrams));
    }
}
