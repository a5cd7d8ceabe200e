namespace Korvo.Workshop;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// How the player of a career does what he has decided on. The first time that he makes a thing, raises a building or
/// dresses a hero, and now and then later on, he looks for the way there and taps; the rest he simply asks for, which
/// saves most of the time.
/// </summary>
sealed partial class RequestExecutor(Driver game, Action<string> tell)
{
    const int NowAndThen = 25;
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(1.5);

    readonly HashSet<string> _known = [];
    int _asked;

    /// <summary>What no button that he knows has led to.</summary>
    public int MissedActions { get; private set; }

    /// <returns>True if he did it by taps: that takes a while, and may do more or less than he had in mind.</returns>
    public bool Execute(RemoteEventName name, IRemoteData body)
    {
        if (FindTapRoute(name, body) is var (what, way) && ShouldTap($"{name} {what}") && TryByTaps(name, what, way))
            return true;
        var reply = game.Pair.SendRequest(name, body);
        if (reply.Error != ServerError.OK)
            throw new PlayException($"{name} was refused: {reply.Error}.");
        return false;
    }

    /// <summary>Whether he taps this time: always what he has never done, and of the rest every 25th.</summary>
    bool ShouldTap(string deed)
    {
        if (_known.Add(deed))
            return true;
        _asked++;
        return _asked % NowAndThen == 0;
    }

    /// <returns>True if the client has asked the server for it, and was not refused.</returns>
    bool TryByTaps(RemoteEventName name, string what, Action way)
    {
        bool isDone = false;
        string trouble = null;
        game.ReturnToTown(); // What he did before may have brought a reward.
        // The client has not heard all answers to what he simply asked for.
        game.RunTurn(turn => turn.Refresh(player));
        var messenger = game.Get<GameMessenger>();
        using (
            messenger.Subscribe<RequestToServerSignal>(signal =>
                isDone |= signal.IsOk && IsEquivalent(signal.RequestName, name)
            )
        )
        {
            try
            {
                way();
            }
            catch (PlayException e)
            {
                trouble = e.Message.Split('\n')[0];
            }
            game.Wait(Moment);
        }
        if (!isDone || trouble != null)
        {
            MissedActions++;
            game.SavePicture($"Career missed {name} {what}");
            tell($"finds no way {(isDone ? "on after" : "to")} {name} {what}. {trouble}");
        }
        game.ReturnToTown();
        return isDone;
    }

    /// <summary>Some things can be asked for in another way than the errands do.</summary>
    static bool IsEquivalent(RemoteEventName asked, RemoteEventName wanted) =>
        wanted switch
        {
            _ when asked == wanted => true,
            craft_start => asked == minigame,
            item_sell_pack => asked == item_sell,
            city_request_complete => asked == city_request_some_items_complete,
            _ => false,
        };
}
