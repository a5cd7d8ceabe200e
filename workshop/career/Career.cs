namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.GrindBattles;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// A scripted player who goes all the way, from an empty data folder to the last boss and the highest town hall. What
/// he does goes through the client; time is only jumped while he has nothing else to do.
/// </summary>
/// <param name="evening">For so long he plays each day.</param>
public sealed class Career(Driver game, TextWriter output, TimeSpan evening)
{
    const int MostInterruptions = 20;
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(3);
    static readonly TimeSpan LongWait = TimeSpan.FromMinutes(3);

    public static readonly TimeSpan LongEvening = TimeSpan.FromHours(4);

    DateTimeOffset _evening = game.Pair.Server.Time.Now;
    int _day = 1;
    readonly Apprentice _apprentice = new(game);
    int _battles;
    int _automatic;
    TimeSpan _idle;
    TimeSpan _idleInAll;
    string _awaited;
    readonly Ledger _ledger = new(game.Pair.Server);
    readonly Novelties _novelties = new(game);
    Pastimes _pastimes;
    Hands _hands;

    /// <summary>For how long he had nothing to do at a stretch.</summary>
    public TimeSpan LongestWait { get; private set; }

    /// <summary>How often he had to begin something anew.</summary>
    public int Interruptions { get; private set; }

    /// <summary>How often no tap led to what he had in mind.</summary>
    public int Missed => _hands.Missed;

    /// <summary>The ways to play that he has found so far.</summary>
    public IReadOnlySet<string> Pastimes => _pastimes.Known;

    InlineServer Server => game.Pair.Server;
    TimeSpan Time => Server.Time.Now - _evening;
    int TownHall => Ask(turn => turn.Config.GetHouseConfig(turn.Account.House(HousesConst.TOWN_HALL_HOUSE).ID).Level);
    static bool IsSpokenTo => Sight.Node?.StartsWith("Dialog") == true;

    T Ask<T>(Func<Turn, T> ask) => game.Pair.Act(ask);

    bool HasWon(string mission) => Ask(turn => turn.Account.StateOf(mission) == MissionState.Complete);

    void Tell(string what) => output.WriteLine($"day {_day, -2} {Time:h\\:mm}  {what}");

    /// <param name="last">The mission of the story after which he stops; null for the whole game.</param>
    public Career Play(string last = null)
    {
        _pastimes = new(game, Tell);
        _hands = new(game, Tell);
        _apprentice.LearnUntil(() => Lessons.AreOver(game.Get<QuestData>()));
        Tell("has learned the first hour");
        Settle();
        LinkAccount();
        foreach (string mission in BuiltContent.Game.Rules.Battle.Expectations.Keys.SkipWhile(HasWon))
        {
            while (!HasWon(mission))
                GoOn(mission);
            if (mission == last)
                return this;
        }
        int highest = BuiltContent
            .Game.Config.HouseUpgrades.Where(level => level.Type == HousesConst.TOWN_HALL_HOUSE)
            .Max(level => level.Level);
        while (TownHall < highest || !_pastimes.AreAllKnown)
            GoOn(null);
        Tell(
            $"has done it all, in {_battles} battles and {_automatic} automatic ones. He had nothing to do for {_idleInAll:d\\d\\ hh\\:mm} in all."
        );
        return this;
    }

    /// <param name="mission">The one that he prepares for; null when the story is over.</param>
    void GoOn(string mission)
    {
        if (Time > evening)
            Sleep();
        Settle();
        _novelties.Look(Tell);
        if (TryPastime(isNew: true))
            return;
        var plan = Plan(mission);
        var begun = Server.Time.Now;
        var lacking = plan.Lacking.Where(thing => BuiltContent.Game.Config.GetCurrencyConfig(thing) != null).ToList();
        Follow(plan, mission);
        _ledger.Lack(lacking, Server.Time.Now - begun);
    }

    void Follow(Errands.Report plan, string mission)
    {
        var taken = plan.Requests.FindAll(request => request.Name is craft_collect or complete_upgrade_house);
        if (DoSome(taken.Count > 0 ? taken : plan.Requests.FindAll(request => request.Name != try_battle_start)))
            return;
        if (taken.Count > 0)
            return; // That may be more or better than planned, so he thinks again.
        if (mission != null && plan.Battle != null)
            Fight(plan.Battle);
        else if (TryPastime())
            return;
        else if ((plan.Battle ?? plan.SpareBattle) is { } battle)
            Fight(battle);
        else
            Wait(plan);
    }

    /// <summary>The next evening he starts the game anew.</summary>
    void Sleep()
    {
        _ledger.Close(game.Has, what => Tell($"  {what}"));
        _novelties.Close(what => Tell($"  {what}"));
        Tell(
            $"  is at level {game.Get<PlayerAccountInfo>().Level.Value}, with a power of {game.Get<UnitStorage>().UnitsPowerForDeck:N0}"
        );
        game.GoHome().Wait(TimeSpan.FromDays(1) - Time).Pair.Restart().Play();
        _evening = Server.Time.Now;
        _day++;
        EndWait();
        _novelties.Resume();
    }

    /// <returns>True if he stopped after one that he did by taps. That takes a while, so he thinks again.</returns>
    bool DoSome(List<(RemoteEventName Name, IRemoteData Body)> requests)
    {
        int townHall = TownHall;
        bool isByTaps = false;
        foreach (var (name, body) in requests)
        {
            isByTaps = _hands.Do(name, body);
            if (body is CraftRequestDto craft)
                _ledger.Craft(BuiltContent.Game.Config.CraftRecipesMap[craft.CraftId].TemplateId);
            if (name != house_collect_res)
                EndWait();
            if (isByTaps)
                break;
        }
        if (TownHall != townHall)
            Tell($"has a town hall of level {TownHall}");
        return isByTaps;
    }

    /// <summary>Now and then somebody interrupts him, and he has to begin again.</summary>
    bool TryPastime(bool isNew = false)
    {
        try
        {
            if (!_pastimes.DoOne(isNew))
                return false;
        }
        catch (PlayException e) when (++Interruptions <= MostInterruptions)
        {
            game.Picture("Career interrupted");
            Tell($"is interrupted: {e.Message.Split('\n')[0]}");
        }
        EndWait();
        return true;
    }

    void Wait(Errands.Report plan)
    {
        if (_idle == TimeSpan.Zero)
            _awaited = Ask(turn =>
                $"{string.Join(' ', plan.Lacking.Take(6))}; he had {turn.Account.Count("food")} food, "
                + $"{turn.Account.Count("soft")} coins, {turn.Account.RunningCrafts.Count} of {turn.Account.Limits.CraftSlotLimit} crafts"
            );
        _idle += plan.Wait;
        game.Wait(plan.Wait);
    }

    void EndWait()
    {
        if (_idle > LongWait)
            Tell($"had nothing to do for {_idle:h\\:mm\\:ss} but wait for {_awaited}");
        if (_idle > LongestWait)
            LongestWait = _idle;
        _idleInAll += _idle;
        _idle = TimeSpan.Zero;
    }

    /// <summary>What the errands would do now. Nothing of it stays: the client has to ask for it.</summary>
    Errands.Report Plan(string mission)
    {
        try
        {
            return game.Pair.Server.Game.Imagine(game.Pair.Guest, turn => new Errands(turn).RunFor(mission));
        }
        catch (Refusal e)
        {
            throw new PlayException($"What he wants to do is refused: {e.Message}.");
        }
    }

    /// <summary>
    /// Takes what is shown to him, and hears out whoever speaks, until he has been standing in the town for a moment.
    /// </summary>
    void Settle()
    {
        do
        {
            game.Rest();
            while (_apprentice.DoNext())
                game.Rest();
            game.GoHome().Wait(Moment);
        } while (Sight.Node != Driver.Town);
    }

    /// <summary>Links an account: that brings gems, and later on he would have to.</summary>
    void LinkAccount()
    {
        using var browser = new Browser();
        game.Send("show_settingsScreen_node");
        if (Sight.Find("Link a Korvo account") is [])
            return;
        game.Tap("Link a Korvo account");
        browser.Submit(game.Pair, "register");
        game.Wait(Moment);
        Tell("has linked his town to an account");
    }

    void Fight(string mission)
    {
        EndWait();
        game.OpenMap(mission);
        string button = IsSure(mission) ? "auto" : "Fight";
        // Somebody may speak up just then, or a reward arrive, and take the tap.
        for (int tries = 0; tries < 12 && Sight.Node is not (null or "BattleLoadingNode" or "PreBattleScreen"); tries++)
        {
            if (Sight.Node == "AutoBattlePopupNode")
            {
                game.Wait(Moment);
                _automatic++;
                return;
            }
            if (Sight.Node == "MapScreenNode")
                game.Tap(button).Wait(Moment);
            else if (Sight.Node == "PlayerNotReadyPopupNode")
                game.Tap("prepare_battle.continue".Translate()).Wait(Moment);
            else if (!IsSpokenTo || !_apprentice.DoNext())
                game.Back();
            game.Rest();
        }
        bool isNew = !HasWon(mission);
        game.EnterArena();
        var heroes = Ask(turn => turn.Server.Battles.Of(turn.Player).With(turn.Player, (_, side) => side.Heroes));
        game.FightToTheEnd(usesSpells: isNew);
        _battles++;
        if (Sight.Node != "BattleWinNode")
            Tell($"loses {mission}");
        else if (isNew)
            Tell(
                $"wins {mission}, with {heroes.Where(hero => hero.HasFought).Average(hero => hero.Vigour):P0} of its health left"
            );
        if (Sight.Find("Open the chest") is [_, ..])
            game.Tap("Open the chest");
    }

    /// <summary>On an expedition, whose map opens on the level that he fought last, his heroes may go alone.</summary>
    bool IsSure(string mission)
    {
        var expeditions = game.Get<GrindBattlesStorage>();
        if (BuiltContent.Game.Config.GrindOf(mission) == null)
            return false;
        for (int tries = 0; tries < 4 && expeditions.CurrentMission?.ID != mission; tries++)
            game.Tap("harder");
        var purse = game.Get<PlayerCurrencies>();
        return expeditions.CurrentMission is { AvailForAutoBattle: true } level
            && expeditions.AutoBattleProbability.IsSureWin()
            && level.AutoBattlePrice.TrueForAll(part => purse.IsHave(part.ItemId, part.ItemCount));
    }
}
