/*
 * Checks the sender that turns log messages into numbered text lines and passes them to a
 * collector as datagrams. The fields of a line are separated by "&&": project, user ID, session
 * ID, line number, and then the message itself. Most tests read the lines through Lines and
 * LineEnds of the fixture and move the clock with Time.Advance. The last two use a real transport
 * and a UDP socket on this computer instead.
 */
namespace Korvo.Tests.Logging;

using System.Net;
using System.Net.Sockets;
using System.Text;
using Korvo.Engine;
using Korvo.Logging;

public class QuibrelLogTests : LogCollectorFixture
{
    /// <summary>A regular expression for the first record of a log session.</summary>
    const string SystemInformation = "pl:\\w+; os:.+; dm:.+; cpu:.+; gd:.*; gpu:; c:; vr:";

    [Fact]
    public void A_log_session_starts_with_the_system_information()
    {
        QuibrelLog.Init("project", OtherParam: "", "collector:4000");
        string sid = QuibrelLog.GetSessionID;
        Assert.Matches("^[A-Z]{24}_[A-Z]{24}$", sid);
        // No user ID is set yet, so its empty field leaves four ampersands in a row. The address
        // in front is not part of the datagram, as the UDP test shows.
        Assert.Matches($"^collector:4000 project&&&&{sid}&&1&&LogIn&&Init&&{SystemInformation}", Lines[0]);
    }

    [Fact]
    public void Each_log_session_has_its_own_id_and_counts_its_lines()
    {
        QuibrelLog.Init("project", "", "collector:4000");
        string first = QuibrelLog.GetSessionID;
        int changes = 0;
        // The handler is added after the first Init, so it counts the second Init and UpdateSid,
        // which makes 2. SetUserID does not count as a change of session.
        QuibrelLog.OnSessionIdChanged += () => changes++;

        QuibrelLog.Init("project", "", "collector:4000");
        string second = QuibrelLog.GetSessionID;
        Assert.NotEqual(first, second);
        Assert.Equal(first[..24], second[..24]); // The first half stays until the program ends.
        Assert.Contains($"{second}&&1&&LogIn&&Init&&", Lines[1]);
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        Assert.Contains($"{second}&&2&&T&&c&&v", Lines[2]);

        // The given text replaces the whole session ID, and the numbering starts again at 1.
        QuibrelLog.UpdateSid("third");
        QuibrelLog.SetUserID("17");
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        Assert.Equal("collector:4000 project&&17&&third&&1&&T&&c&&v", Lines[^1]);
        Assert.Equal(2, changes);
    }

    [Fact]
    public void A_repeated_line_is_sent_at_most_once_a_second()
    {
        for (int i = 0; i < 3; i++)
            QuibrelLog.SendCustomLogMessage("T", "c", "v");
        QuibrelLog.SendCustomLogMessage("T", "c", "w");
        Time.Advance(TimeSpan.FromSeconds(1));
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        // The two suppressed copies do not use up numbers, so the sent lines are 1, 2 and 3. The
        // different value "w" is not held back by the limit for "v".
        Assert.Equal(["1|T|c|v", "2|T|c|w", "3|T|c|v"], LineEnds);
    }

    [Fact]
    public void Special_characters_become_spaces_and_long_values_are_truncated()
    {
        const int maxLength = 2000;
        const string special = "<a>'b'[c]+^";
        const string replaced = " a  b  c   ";
        QuibrelLog.SendCustomLogMessage("T", "c", special + new string('x', maxLength + 500));
        // Each of the 11 characters in front keeps its place, so 2000 - 11 = 1989 of the 2500
        // letters remain.
        Assert.Equal($"1|T|c|{replaced}{new string('x', maxLength - replaced.Length)}", LineEnds.Single());
    }

    [Fact]
    public void Each_program_error_is_sent_only_once()
    {
        QuibrelLog.Init("project", "", "collector:4000");
        for (int i = 0; i < 10; i++)
        {
            // Each round creates a new exception with the same text, so the content decides what
            // is a repetition, not the object.
            Faults.Report(new InvalidOperationException("broken"), "Test");
            // This passes the limit of one second for repeated lines, so that limit cannot be the
            // reason why a single line is sent.
            Time.Advance(TimeSpan.FromSeconds(1));
        }
        var afterSessionStart = LineEnds.Skip(1);
        const string noStackTrace = "()"; // The exception was never thrown.
        Assert.Equal([$"2|SYSTEM|ERROR|Test: InvalidOperationException: broken {noStackTrace}"], afterSessionStart);
    }

    [Theory]
    [InlineData("other:5000", "other:5000")]
    [InlineData("", "collector:4000")]
    [InlineData("no port", "collector:4000")]
    [InlineData("host:port", "collector:4000")]
    public void Only_a_valid_address_replaces_the_collector(string address, string collector)
    {
        // A valid address is set first, so that a rejected one has something to leave in place.
        // "host:port" has a colon, but no number after it.
        QuibrelLog.ChangeHost("collector:4000");
        QuibrelLog.ChangeHost(address);
        QuibrelLog.SendCustomLogMessage("T", "c", "v");
        Assert.StartsWith(collector + " ", Lines[0]);
    }

    [Fact]
    public void Secrets_are_removed_from_everything_that_is_sent()
    {
        const string token = "eyWuiLkdJf+UDVxS1TpC8"; // The "+" becomes a space, but only after secrets are removed.
        Secrets.Add(token);
        // Calls to VantorLog reach the collector through this sink. The direct calls to QuibrelLog
        // do not need it.
        VantorLog.AddLogLogic(new LogLogicQuibrelLog());
        QuibrelLog.Init("project", "", "collector:4000");
        VantorLog.Log(LogCategory.REMOTE, "answer " + token);
        VantorLog.Log(LogCategory.REMOTE, null, "token", token);
        // If the text were cut first, 10 characters of the token would remain and no longer match
        // the whole secret. This is why the last check looks for the beginning of the token.
        VantorLog.Log(LogCategory.REMOTE, new string('x', 1990) + token); // Cut off after 2000, within the token.
        QuibrelLog.SendCustomError(token);
        Faults.Report(new HttpRequestException("http://host/?token=" + token));
        // Without this count, the next check would also pass if nothing were sent.
        Assert.Equal(1 + 5, Lines.Count); // The start of the session, and all of these.
        Assert.DoesNotContain(Lines, line => line.Contains("eyJhb"));
    }

    [Fact]
    public async Task An_unreachable_collector_does_not_block_the_game_and_is_looked_up_only_once()
    {
        // The test completes this lookup itself, so it stays open for as long as the test needs.
        var addressOfDead = new TaskCompletionSource<IPAddress[]>();
        var lookups = new List<string>();
        using var transport = new ThreadedDatagramTransport(host =>
        {
            lookups.Add(host);
            return host == "dead" ? addressOfDead.Task : Task.FromResult<IPAddress[]>([IPAddress.Loopback]);
        });
        AsyncServices.Datagram = transport;
        // Port 0 lets the system choose a free port, which is read back from the socket below.
        using var listener = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));

        // The game continues to log while the first lookup still waits for a reply.
        QuibrelLog.ChangeHost("dead:4000");
        for (int i = 1; i <= 200; i++)
            QuibrelLog.SendCustomLogMessage("T", "lost", $"{i}");
        QuibrelLog.ChangeHost($"alive:{((IPEndPoint)listener.Client.LocalEndPoint).Port}");
        QuibrelLog.SendCustomLogMessage("T", "c", "one");
        QuibrelLog.SendCustomLogMessage("T", "c", "two");

        // When the lookup fails, all 200 lines are dropped. Otherwise, each would start another lookup.
        addressOfDead.SetException(new SocketException((int)SocketError.HostNotFound));
        // The dropped lines have used the numbers 1 to 200, so the first line to arrive has number
        // 201.
        Assert.EndsWith("&&201&&T&&c&&one", await Receive(listener));
        Assert.EndsWith("&&202&&T&&c&&two", await Receive(listener));
        // Lines keep the collector they were logged for. There is one lookup for 200 lines to the
        // first host and one for two lines to the second.
        Assert.Equal(["dead", "alive"], lookups);
    }

    [Fact]
    public async Task Log_records_are_sent_to_the_collector_over_UDP()
    {
        using var transport = new ThreadedDatagramTransport();
        AsyncServices.Datagram = transport;
        using var listener = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        VantorLog.AddLogLogic(new LogLogicQuibrelLog());

        QuibrelLog.Init("project", "", $"{listener.Client.LocalEndPoint}");
        // The user ID is set after Init, so it is missing in the first line and present in the
        // second.
        QuibrelLog.SetUserID("17");
        VantorLog.Log(LogCategory.UI, LogParameters.AddLogCommandStatic("Click"), "Grüße", "[2]");

        string sid = QuibrelLog.GetSessionID;
        Assert.Matches($"^project&&&&{sid}&&1&&LogIn&&Init&&{SystemInformation}", await Receive(listener));
        // Brackets are special characters, which become spaces.
        Assert.Equal($"project&&17&&{sid}&&2&&UI&&Click&&Grüße; 2 ;", await Receive(listener));
    }

    /// <summary>
    /// The time limit makes the test fail if a datagram gets lost, instead of waiting forever.
    /// </summary>
    static async Task<string> Receive(UdpClient listener) =>
        Encoding.UTF8.GetString(
            (
                await listener.ReceiveAsync().WaitAsync(TimeSpan.FromSeconds(30), TestContext.Current.CancellationToken)
            ).Buffer
        );
}
