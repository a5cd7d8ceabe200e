/*
 * Checks how the client reacts to the realm status and the account data that it loads over HTTP.
 * The constructor subscribes to both the realm replies and the restart tasks, so a test changes
 * the maintenance time or the HTTP transport, lets time pass, and reads what was collected.
 */
namespace Korvo.Tests.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Tasks;

public sealed class HostTests : IDisposable
{
    /// <summary>
    /// Initialised before the constructor body, which already needs the services of a signed-in
    /// client.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();
    readonly List<string> _realmReplies = [];
    int _restarts;

    public HostTests()
    {
        // Counts only restart tasks that have started. Signals about other tasks, or about a
        // restart in another state, add nothing.
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal => _restarts += signal.TaskData is RestartTask { IsStarted: true } ? 1 : 0);
        _pair.GetService<HostController>().OnRealmStatusUpdated += _realmReplies.Add;
    }

    public void Dispose() => _pair.Dispose();

    [Theory]
    [InlineData(4)]
    [InlineData(20)] // The client only sets its timer in the last five minutes.
    public void The_client_restarts_when_maintenance_begins(int minutes)
    {
        ScheduleMaintenance(minutes);
        _pair.Wait(TimeSpan.FromMinutes(minutes - 1));
        Assert.Equal(0, _restarts);
        const int framesPerSecond = 50;
        // For 20 minutes, the wait above ends at 19. These 61 seconds go one second past the start
        // of maintenance.
        _pair.Step(61 * framesPerSecond); // Wait uses frames of a minute, which would delay the restart.
        Assert.Equal(1, _restarts);
    }

    [Fact]
    public void Cancelled_maintenance_does_not_restart_the_client()
    {
        ScheduleMaintenance(minutesFromNow: 4);
        _pair.Wait(TimeSpan.FromMinutes(2));
        // Maintenance lasts one hour, so a start 120 minutes ago means an end 60 minutes ago.
        ScheduleMaintenance(minutesFromNow: -120); // Its end has also passed, so there is none any more.
        _pair.Wait(TimeSpan.FromMinutes(10));
        Assert.Equal(0, _restarts);
        // The waits add up to 12 minutes, so about 12 replies are expected.
        Assert.True(_realmReplies.Count > 10); // The client still asks once a minute.
    }

    [Theory]
    [InlineData(500, "", "HTTP status 500")]
    [InlineData(200, "", "Incorrect json")]
    [InlineData(200, "<html>", "Incorrect json")]
    public void An_invalid_realm_reply_reports_an_error_and_changes_nothing(int status, string body, string error)
    {
        AsyncServices.Http = new InlineHttpTransport(_ => new HttpReply(
            status,
            System.Text.Encoding.UTF8.GetBytes(body)
        ));
        _pair.Wait(TimeSpan.FromMinutes(2)); // The client asks once a minute.
        Assert.Equal(error, _realmReplies[^1]);
        // The last valid status remains in force, so a bad reply does not make the realm
        // unavailable.
        Assert.True(_pair.GetService<HostController>().CurrentConnectData.IsRealmAvailable);
    }

    [Fact]
    public void The_sign_in_methods_of_an_account_are_loaded_from_the_service()
    {
        var profiles = _pair.GetService<PlayerPublicDataController>();
        Assert.True(profiles.GetOwnPlayerPublicData().IsCorrect); // Loaded at the sign-in.

        const int account = 5;
        int updates = 0;
        profiles.SubscribeOnPlayerDataUpdate(account, () => updates++);
        // Names account 5 whichever account is requested, which lets the test tell the two apart.
        string reply =
            $$"""{"accountId":{{account}},"uuid":"u","authorizationMethods":[{{(int)AuthorizationMethods.STEAM}}]}""";

        RequestData(account, status: 404);
        Assert.Null(profiles.GetPlayerPublicData(account));
        Assert.Equal(0, updates);

        // The data belongs to the account in the reply, even if another one was requested.
        const int otherAccount = 8;
        RequestData(otherAccount, status: 200);
        Assert.Null(profiles.GetPlayerPublicData(otherAccount));
        Assert.True(profiles.GetPlayerPublicData(account).IsSocialPlatformLogin(AuthorizationMethods.STEAM));
        Assert.Equal(1, updates);

        RequestData(account, status: 200);
        Assert.True(profiles.GetPlayerPublicData(account).IsSocialPlatformLogin(AuthorizationMethods.STEAM));
        // The same data counts as an update again, so subscribers are called for each successful
        // reply.
        Assert.Equal(2, updates);

        void RequestData(int requestedAccount, int status)
        {
            string requestedUrl = null;
            AsyncServices.Http = new InlineHttpTransport(call =>
            {
                requestedUrl = call.Url;
                return new HttpReply(status, System.Text.Encoding.UTF8.GetBytes(reply));
            });
            profiles.UpdatePlayerData(requestedAccount);
            _pair.Step(2);
            // Also fails if no request was made, because the URL is then still null.
            Assert.Contains($"id={requestedAccount}&", requestedUrl);
        }
    }

    /// <summary>
    /// A negative number puts the start in the past. The time is taken from the server's clock.
    /// </summary>
    void ScheduleMaintenance(int minutesFromNow)
    {
        var start = _pair.Server.Time.Now.AddMinutes(minutesFromNow);
        _pair.Server.Game.ScheduleMaintenance(start, start.AddHours(1));
    }
}
