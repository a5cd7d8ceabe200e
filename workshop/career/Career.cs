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
/// A scripted player who goes all the way, from an empty data folder to the last boss and the highest town hall. What he does goes through the
/// client; time is only jumped while he has nothing else to do.
/// </summary>
public sealed class Career(Driver game, TextWriter output)
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(3), LongWait = TimeSpan.FromMinutes(3);

    const int MostInterruptions = 20;

    readonly DateTimeOffset _begun = game.Pair.Server.Time.Now;
    readonly Apprentice _apprentice = new(game);
    int _battles, _automatic, _interruptions;
    TimeSpan _idle, _idleInAll;
    Pastimes _pastimes;
    Browser _browser;
    string _why;

    InlineServer Server => game.Pair.Server;
    int Player => game.Get<Player>().ID;
    int TownHall => Ask(turn => turn.Config.GetHouseConfig(turn.Account.House(HousesConst.TOWN_HALL_HOUSE).ID).Level);

    public void Play()
    {
        try { PlayOn(); }
        catch (Exception e) when (e is PlayException or TimeoutException)
        {
            if (game.Pair.Faults.Count == 0) game.Picture("Career stopped");
            output.WriteLine(string.Join('\n', game.Pair.Log.Where(line => !line.Contains("chat") && !line.Contains("DeserializeQueue") && !line.Contains("Realm")).Select(line => line[..Math.Min(line.Length, 300)]).TakeLast(40)));
            throw;
        }
    }

    void PlayOn()
    {
        using var browser = _browser = new();
        _pastimes = new(game, Tell);
        _apprentice.LearnUntil(() => Lessons.AreOver(game.Get<QuestData>()));
        Tell("has learned the first hour");
        foreach (string mission in BuiltContent.Game.Rules.Battle.Expectations.Keys.Where(mission => !HasWon(mission)).ToList())
        {
            while (!HasWon(mission)) GoOn(mission);
            Tell("has won " + mission);
        }
        int highest = BuiltContent.Game.Config.HouseUpgrades.Where(level => level.Type == HousesConst.TOWN_HALL_HOUSE).Max(level => level.Level);
        while (TownHall < highest) GoOn(null);
        Tell("has the highest town hall");
        output.WriteLine($"{_battles} battles and {_automatic} automatic ones; {_idleInAll:d\\d\\ hh\\:mm} without anything to do.");
    }

    T Ask<T>(Func<Turn, T> ask) => Server.Game.Act(Player, ask);
    bool HasWon(string mission) => Ask(turn => turn.Account.StateOf(mission) == MissionState.Complete);

    static bool IsSpokenTo => Sight.Node?.StartsWith("Dialog") == true;

    void Tell(string what)
    {
        var time = Server.Time.Now - _begun;
        output.WriteLine($"{time.Days}d {time:hh\\:mm\\:ss}  {what}");
    }

    void GoOn(string mission)
    {
        Settle();
        if (TryPastime(isNew: true)) return;
        int townHall = TownHall;
        var plan = Plan(mission);
        // What he takes may be more or better than planned.
        var taken = plan.Requests.FindAll(request => request.Name is craft_collect or complete_upgrade_house);
        foreach (var (name, body) in taken is [] ? plan.Requests.FindAll(request => request.Name != try_battle_start) : taken)
        {
            var reply = game.Pair.Ask(name, body);
            if (reply.Error != ServerError.OK) throw new PlayException($"{name} was refused: {reply.Error}.");
            if (name != house_collect_res) EndWait(plan);
        }
        if (TownHall != townHall) Tell($"has a town hall of level {TownHall}");
        if (taken is [_, ..]) return;
        if (plan.Battle != null)
        {
            EndWait(plan);
            Settle();
            Fight(plan.Battle);
        }
        else if (TryPastime()) EndWait(plan);
        else if (plan.SpareBattle != null)
        {
            EndWait(plan);
            Fight(plan.SpareBattle);
        }
        else
        {
            if (_idle == TimeSpan.Zero) _why = Ask(turn => $"{string.Join(' ', plan.Lacking.Take(8))} | "
                + string.Join(' ', turn.Account.RunningCrafts.Select(craft => $"{turn.RecipeOf(craft).TemplateId}:{craft.Record.VisibleEndTime - turn.UnixNow}s"))
                + $" of {turn.Account.Limits.CraftSlotLimit} | "
                + string.Join(' ', turn.Account.Houses.Where(house => house.UpgradeTimeEnd > 0).Select(house => $"{house.ID}:{house.UpgradeTimeEnd - turn.UnixNow}s")) + " | "
                + string.Join(' ', "soft food wood ore wool hide herb plank ingot cloth leather".Split(' ').Select(id => $"{id}:{turn.Account.Count(id)}")));
            _idle += plan.Wait;
            game.Wait(plan.Wait);
        }
    }

    /// <summary>Now and then somebody interrupts him, and he has to begin again.</summary>
    bool TryPastime(bool isNew = false)
    {
        try { return _pastimes.DoOne(isNew); }
        catch (PlayException e)
        {
            game.Picture("Career interrupted");
            Tell("is interrupted: " + e.Message);
            if (++_interruptions > MostInterruptions) throw;
            return true;
        }
    }

    void EndWait(Errands.Report plan)
    {
        if (_idle > LongWait) Tell($"had nothing to do for {_idle:h\\:mm\\:ss}: {_why}");
        _idleInAll += _idle;
        _idle = TimeSpan.Zero;
    }

    /// <summary>What the errands would do now. Nothing of it stays: the client has to ask for it.</summary>
    Errands.Report Plan(string mission)
    {
        Errands.Report plan = null;
        try
        {
            Ask<int>(turn =>
            {
                plan = new Errands(turn).RunFor(mission, looksAround: true);
                throw new Refusal(Refusal.Nonsense);
            });
        }
        catch (Refusal) when (plan != null) { }
        return plan;
    }

    /// <summary>Takes what is shown to him, and hears out whoever speaks, until he has been standing in the town for a moment.</summary>
    void Settle()
    {
        do
        {
            game.Rest();
            while (_apprentice.DoNext()) game.Rest();
            if (Sight.Node == "ForceRegistrationPopupNode") LinkAccount();
            game.GoHome().Wait(Moment);
        }
        while (Sight.Node != Driver.Town);
    }

    void LinkAccount()
    {
        game.Tap("Link a Korvo account");
        _browser.Submit(game.Pair, "register");
        game.Wait(Moment);
        Tell("has linked his town to an account");
    }

    void Fight(string mission)
    {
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
            if (Sight.Node == "MapScreenNode") game.Tap(button).Wait(Moment);
            else if (Sight.Node == "PlayerNotReadyPopupNode") game.Tap("prepare_battle.continue".Translate()).Wait(Moment);
            else if (!IsSpokenTo || !_apprentice.DoNext()) game.Back();
            game.Rest();
        }
        game.EnterArena().FightToTheEnd();
        _battles++;
        if (Sight.Node != "BattleWinNode") Tell($"loses {mission}");
        if (Sight.Find("Open the chest") is [_, ..]) game.Tap("Open the chest");
    }

    /// <summary>On an expedition, whose map opens on the level that he fought last, his heroes may go alone.</summary>
    bool IsSure(string mission)
    {
        var expeditions = game.Get<GrindBattlesStorage>();
        if (BuiltContent.Game.Config.GrindOf(mission) == null) return false;
        for (int tries = 0; tries < 4 && expeditions.CurrentMission?.ID != mission; tries++) game.Tap("harder");
        return expeditions.CurrentMission is { AvailForAutoBattle: true } level && expeditions.AutoBattleProbability.IsSureWin()
            && game.Get<PlayerCurrencies>() is var purse && level.AutoBattlePrice.TrueForAll(part => purse.IsHave(part.ItemId, part.ItemCount));
    }
}
