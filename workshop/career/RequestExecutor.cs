namespace Korvo.Workshop;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// Executes planned requests like a player. The first request of each variant, and every 25th of the others, is made by
/// taps in the client's windows. The rest is sent directly, which saves most of the time.
/// </summary>
sealed partial class RequestExecutor(Driver game, Action<string> report)
{
    const int TapInterval = 25;
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(1.5);

    readonly HashSet<string> _tappedActions = [];
    int _repeatedActions;

    /// <summary>The number of requests that could not be made by taps.</summary>
    public int FailedTapRoutes { get; private set; }

    /// <returns>
    /// True if the request was made by taps. That takes time, and can change more or less than planned.
    /// </returns>
    public bool Execute(RemoteEventName name, IRemoteData request)
    {
        // Taps take much longer, so only the first request of each variant is made by taps, and then every 25th.
        if (FindTapRoute(name, request) is { } route && ShouldTap($"{name} {route.Variant}"))
        {
            bool isDone = TryByTaps(name, route.Variant, route.TapRoute);
            if (isDone)
                return true;
        }

        var reply = game.Pair.SendRequest(name, request);
        if (reply.Error != ServerError.OK)
            throw new PlayException($"{name} was refused: {reply.Error}.");
        return false;
    }

    /// <summary>Whether to use taps for this action. Counts the action, so it must be called once for each.</summary>
    bool ShouldTap(string action)
    {
        if (_tappedActions.Add(action))
            return true;
        _repeatedActions++;
        return _repeatedActions % TapInterval == 0;
    }

    /// <returns>True if the client has sent the request and the server has accepted it.</returns>
    bool TryByTaps(RemoteEventName name, string description, Action tapRoute)
    {
        bool isDone = false;
        string trouble = null;
        game.ReturnToTown(); // The previous request may have opened a reward.
        // The replies to direct requests have not updated the client's models, so the server sends the player again.
        game.RunTurn(turn => turn.Refresh(player));
        var messenger = game.GetService<GameMessenger>();
        using (
            messenger.Subscribe<RequestToServerSignal>(signal =>
                isDone |= signal.IsOk && IsEquivalent(signal.RequestName, name)
            )
        )
        {
            try
            {
                tapRoute();
            }
            catch (PlayException e)
            {
                trouble = e.Message.Split('\n')[0];
            }
            game.Wait(ShortWait);
        }
        if (!isDone || trouble != null)
        {
            FailedTapRoutes++;
            game.SaveScreenshot($"Career missed {name} {description}");
            report($"could not {(isDone ? "finish" : "do")} {name} {description} by taps. {trouble}");
        }
        game.ReturnToTown();
        return isDone;
    }

    /// <summary>Whether the client has sent the planned request, or another one with the same effect.</summary>
    static bool IsEquivalent(RemoteEventName sent, RemoteEventName expected) =>
        expected switch
        {
            _ when sent == expected => true,
            craft_start => sent == minigame,
            item_sell_pack => sent == item_sell,
            city_request_complete => sent == city_request_some_items_complete,
            _ => false,
        };
}
