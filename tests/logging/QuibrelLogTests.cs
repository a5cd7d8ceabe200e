namespace Korvo.Tests.Logging;

using System.Net;
using System.Net.Sockets;
using System.Text;
using Korvo.Engine;
using Korvo.Logging;

public class QuibrelLogTests : CollectorFixture
{
    [Fact]
    public void ASessionStartsWithWhatTheClientRunsOn()
    {
        QuibrelLog.Init("project", "", "collector:4000");
        string sid = QuibrelLog.GetSessionID;
        Assert.Matches("^[A-Z]{24}_[A-Z]{24}$", sid);
        Assert.StartsWith($"collector:4000 project&&&&{sid}&&1&&LogIn&&Init&&pl:", Lines[0]);

        int changes = 0;
        QuibrelLog.OnSessionIdChanged += () => changes++;
        QuibrelLog.Init("project", "", "collector:4000");
        Assert.Equal(sid[..24], QuibrelLog.GetSessionID[..24]);
        Assert.NotEqual(sid, QuibrelLog.GetSessionID);
        QuibrelLog.UpdateSid("-x");
        QuibrelLog.SetUserID("17");
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        Assert.Equal("collector:4000 project&&17&&-x&&1&&T&&c&&v", Lines[^1]);
        Assert.Equal(2, changes);
    }

    [Fact]
    public void ARepeatedLineIsSentOnceASecond()
    {
        for (int i = 0; i < 3; i++) QuibrelLog.SendCustomLogMessage("T", "c", "v");
        QuibrelLog.SendCustomLogMessage("T", "c", "w");
        Time.Advance(TimeSpan.FromSeconds(1));
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        Assert.Equal(["1|T|c|v", "2|T|c|w", "3|T|c|v"], Ends);
    }

    [Fact]
    public void ValuesAreCleanedAndCut()
    {
        QuibrelLog.SendCustomLogMessage("T", "c", "<a>'b'[c]+^" + new string('x', 2500));
        Assert.Equal("1|T|c| a  b  c   " + new string('x', 2000 - 11), Ends.Single());
    }

    [Fact]
    public void EachErrorOfTheProgramIsSentOnce()
    {
        QuibrelLog.Init("project", "", "collector:4000");
        for (int i = 0; i < 10; i++)
        {
            Faults.Report(new InvalidOperationException("broken"), "Test");
            Time.Advance(TimeSpan.FromSeconds(1));
        }
        Assert.Equal(["2|SYSTEM|ERROR|Test: InvalidOperationException: broken ()"], Ends.Skip(1));
    }

    [Theory]
    [InlineData("other:5000", "other:5000")]
    [InlineData("", "collector:4000")]
    [InlineData("no port", "collector:4000")]
    [InlineData("host:port", "collector:4000")]
    public void OnlyAProperAddressReplacesTheCollector(string address, string collector)
    {
        QuibrelLog.ChangeHost("collector:4000");
        QuibrelLog.ChangeHost(address);
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        Assert.StartsWith(collector + " ", Lines[0]);
    }

    [Fact]
    public void SecretsLeaveByNoWay()
    {
        const string token = "eyJhbGciOi+JIUzI1NiJ9";
        Secrets.Add(token);
        VantorLog.AddLogLogic(new LogLogicQuibrelLog());
        QuibrelLog.Init("project", "", "collector:4000");
        VantorLog.Log(LogCategory.REMOTE, "answer " + token);
        VantorLog.Log(LogCategory.REMOTE, null, "token", token);
        VantorLog.Log(LogCategory.REMOTE, new string('x', 1990) + token);
        QuibrelLog.SendCustomError(token);
        Faults.Report(new HttpRequestException("http://host/?token=" + token));
        Assert.Equal(6, Lines.Count);
        Assert.DoesNotContain(Lines, line => line.Contains("eyJhb"));
    }

    /// <summary>The real transport, to a listener and to a host that cannot be found.</summary>
    [Fact]
    public async Task DatagramsArriveAndADeadCollectorDelaysNobody()
    {
        using var lane = new ThreadedDatagramLane();
        Lanes.Datagram = lane;
        using var listener = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));

        var watch = System.Diagnostics.Stopwatch.StartNew();
        QuibrelLog.ChangeHost("no-such-host.invalid:4000");
        for (int i = 0; i < 200; i++) QuibrelLog.SendCustomLogMessage("T", "lost", i.ToString());
        Assert.True(watch.ElapsedMilliseconds < 500, $"Sending took {watch.ElapsedMilliseconds} ms");

        using var second = new ThreadedDatagramLane();
        Lanes.Datagram = second;
        QuibrelLog.UpdateSid("sid");
        QuibrelLog.ChangeHost($"localhost:{((IPEndPoint)listener.Client.LocalEndPoint).Port}");
        QuibrelLog.SendCustomLogMessage("UI", "Click", "Grüße");
        var datagram = await listener.ReceiveAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(TimeSpan.FromSeconds(20), TestContext.Current.CancellationToken);
        Assert.Equal("&&&&sid&&1&&UI&&Click&&Grüße", Encoding.UTF8.GetString(datagram.Buffer));
    }
}
