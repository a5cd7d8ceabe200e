/*
 * Closes both sockets, then runs a chain of other tasks behind the loading screen, from the search
 * for a server to the return to the home screen. The end or error of the chain becomes that of
 * this task. The order matters: CreateConnectDataTask clears the connection data, GetHostDataTask
 * fills it again, and CheckGameUpdateTask reads the version status from it.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;

/// <summary>Signs in again after the connection was lost, without loading the scene and the content again.</summary>
public sealed class FastReconnectTask(
    TaskFactory taskFactory,
    [Id("MetaSocket")] WebSocketClient client,
    [Id("BattleSocket")] WebSocketClient battleClient,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    const float FADE_DURATION = 0.2f;

    /// <summary>Seconds to wait for a server. Without waiting, all attempts would fail within some frames.</summary>
    const double ServerWaitingTime = 30;

    /// <summary>
    /// The subscription to the running chain, or null before Start.
    /// </summary>
    IDisposable _currentTask;

    public override void Start()
    {
        base.Start();
        // Both old connections are stopped first, so that they do not remain in use while the
        // connection data is replaced.
        client.Stop(isNormal: true);
        battleClient.Stop(isNormal: true);

        // An error in one step skips the steps after it, and its message is passed on.
        _currentTask = taskFactory
            .Create<LoadingWindowTask>()
            .Init(isShow: true, FADE_DURATION)
            .ContinueWith(taskFactory.Create<OpenUINodeTask>().Init("FastReconnect"))
            .ContinueWith(taskFactory.Create<CreateConnectDataTask>())
            .ContinueWith(taskFactory.Create<GetHostDataTask>().SetRetryTime(ServerWaitingTime))
            .ContinueWith(taskFactory.Create<CheckGameUpdateTask>())
            .ContinueWith(taskFactory.Create<RemoveOldToken>())
            .ContinueWith(taskFactory.Create<GetIPDataTask>())
            .ContinueWith(taskFactory.Create<SetHostRegionTask>())
            .ContinueWith(taskFactory.Create<ReceiveAuthTokenTask>())
            .ContinueWith(taskFactory.Create<GetRealmDataTask>().SetErrorOnUnavailable(true))
            .ContinueWith(taskFactory.Create<UpdateCustomHostDataTask>())
            .ContinueWith(taskFactory.Create<MetaServerInitTask>())
            .ContinueWith(taskFactory.Create<OpenUINodeTask>().Init("GoToHomeScreen"))
            .ContinueWith(taskFactory.Create<LoadingWindowTask>().Init(isShow: false, FADE_DURATION))
            .Subscribe(_ => TaskComplete(), error => TaskError(error.Message));
    }

    public override void Dispose()
    {
        base.Dispose();
        // Cancels the inner chain too. Otherwise, its steps could go on after this task was
        // disposed.
        _currentTask?.Dispose();
    }
}
