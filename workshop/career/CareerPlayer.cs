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
/// Plays the whole game like a person, from an empty data folder to the last boss and the highest town hall. Everything
/// goes through the client. Time is only skipped while there is nothing to do.
/// </summary>
/// <param name="eveningLength">The time that the player plays each day.</param>
public sealed class CareerPlayer(Driver game, TextWriter output, TimeSpan eveningLength)
{
    const int MaxInterruptions = 20;
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(3);
    static readonly TimeSpan LongWait = TimeSpan.FromMinutes(3);

    public static readonly TimeSpan LongEvening = TimeSpan.FromHours(4);

    DateTimeOffset _eveningStart = game.Pair.Server.Time.Now;
    int _day = 1;
    readonly TutorialPlayer _tutorialPlayer = new(game);
    int _battles;
    int _autoBattles;
    TimeSpan _idleTime;
    TimeSpan _totalIdleTime;
    string _idleReason;
    readonly EconomyLog _economyLog = new(game.Pair.Server);
    readonly ProgressLog _progressLog = new(game);
    SideActivities _sideActivities;
    RequestExecutor _requestExecutor;

    /// <summary>The longest time for which there was nothing to do.</summary>
    public TimeSpan LongestWait { get; private set; }

    /// <summary>The number of side activities that were interrupted and had to be started again.</summary>
    public int Interruptions { get; private set; }

    /// <summary>The number of requests that could not be made by taps.</summary>
    public int FailedTapRoutes => _requestExecutor.FailedTapRoutes;

    /// <summary>The names of the side activities that the player has discovered so far.</summary>
    public IReadOnlySet<string> FoundActivities => _sideActivities.FoundActivities;

    InProcessServer Server => game.Pair.Server;
    TimeSpan EveningTime => Server.Time.Now - _eveningStart;
    int TownHallLevel =>
        RunTurn(turn => turn.Config.GetHouseConfig(turn.Account.FindHouse(HousesConst.TOWN_HALL_HOUSE).ID).Level);
    static bool IsInDialog => Screen.CurrentNode?.StartsWith("Dialog") == true;

    T RunTurn<T>(Func<Turn, T> action) => game.Pair.RunTurn(action);

    bool HasWon(string mission) => RunTurn(turn => turn.Account.GetMissionState(mission) == MissionState.Complete);

    void Report(string message) => output.WriteLine($"day {_day, -2} {EveningTime:h\\:mm}  {message}");

    /// <param name="lastMission">The story mission after which the player stops; null for the whole game.</param>
    public CareerPlayer Play(string lastMission = null)
    {
        _sideActivities = new(game, Report);
        _requestExecutor = new(game, Report);
        _tutorialPlayer.FollowUntil(() => TutorialLessons.AreAllCompleted(game.GetService<QuestData>()));
        Report("finished the tutorial");
        DismissPrompts();
        LinkAccount();

        foreach (string mission in BuiltContent.Game.Tables.Battle.Expectations.Keys.SkipWhile(HasWon))
        {
            while (!HasWon(mission))
                PlayNextStep(mission);
            if (mission == lastMission)
                return this;
        }

        int maxTownHallLevel = BuiltContent
            .Game.Config.HouseUpgrades.Where(level => level.Type == HousesConst.TOWN_HALL_HOUSE)
            .Max(level => level.Level);
        while (TownHallLevel < maxTownHallLevel || !_sideActivities.AreAllFound)
            PlayNextStep(nextMission: null);
        Report(
            $"finished everything, after {_battles} battles, {_autoBattles} automatic battles and {_totalIdleTime:d\\d\\ hh\\:mm} of waiting"
        );
        return this;
    }

    /// <param name="nextMission">The mission to prepare for; null after the story.</param>
    void PlayNextStep(string nextMission)
    {
        if (EveningTime > eveningLength)
            EndEvening();
        DismissPrompts();
        _progressLog.ReportNewPossessions(Report);
        if (TrySideActivity(isNew: true))
            return;

        var plan = CreatePlan(nextMission);
        var startTime = Server.Time.Now;
        FollowPlan(plan, nextMission);

        var missingCurrencies = plan.MissingIds.Where(id => BuiltContent.Game.Config.GetCurrencyConfig(id) != null);
        _economyLog.RecordShortage(missingCurrencies, Server.Time.Now - startTime);
    }

    void FollowPlan(TownPlanner.Plan plan, string mission)
    {
        var finishedWork = plan.Requests.FindAll(request => request.Name is craft_collect or complete_upgrade_house);
        if (finishedWork.Count > 0)
        {
            ExecuteRequests(finishedWork);
            return; // The result may be better than planned, so a new plan is needed.
        }

        bool needsNewPlan = ExecuteRequests(plan.Requests.FindAll(request => request.Name != try_battle_start));
        if (needsNewPlan)
            return;

        bool canContinueStory = mission != null && plan.StartedMission != null;
        if (canContinueStory)
        {
            FightMission(plan.StartedMission);
            return;
        }
        if (TrySideActivity())
            return;

        string battle = plan.StartedMission ?? plan.FallbackMission;
        if (battle != null)
            FightMission(battle);
        else
            WaitAsPlanned(plan);
    }

    /// <summary>Reports on the evening, skips to the next day and restarts the client.</summary>
    void EndEvening()
    {
        _economyLog.ReportAndReset(game.GetCurrencyAmount, what => Report($"  {what}"));
        _progressLog.ReportAndReset(what => Report($"  {what}"));
        Report(
            $"  level {game.GetService<PlayerAccountInfo>().Level.Value}, power {game.GetService<UnitStorage>().UnitsPowerForDeck:N0}"
        );
        game.ReturnToTown().Wait(TimeSpan.FromDays(1) - EveningTime).Pair.RestartClient().StartGame();
        _eveningStart = Server.Time.Now;
        _day++;
        RecordIdleTime();
        _progressLog.ResetGap();
    }

    /// <returns>True if a request was made by taps. That takes so long that a new plan is needed.</returns>
    bool ExecuteRequests(List<(RemoteEventName Name, IRemoteData Body)> requests)
    {
        int townHall = TownHallLevel;
        bool isByTaps = false;
        foreach (var (name, body) in requests)
        {
            isByTaps = _requestExecutor.Execute(name, body);
            if (body is CraftRequestDto craft)
                _economyLog.RecordCraft(BuiltContent.Game.Config.CraftRecipesMap[craft.CraftId].TemplateId);
            if (name != house_collect_res)
                RecordIdleTime();
            if (isByTaps)
                break;
        }
        if (TownHallLevel != townHall)
            Report($"upgraded the town hall to level {TownHallLevel}");
        return isByTaps;
    }

    /// <summary>Tries a side activity. If a dialogue or the like interrupts it, it is tried again later.</summary>
    bool TrySideActivity(bool isNew = false)
    {
        try
        {
            if (!_sideActivities.TryNextActivity(isNew))
                return false;
        }
        catch (PlayException e) when (++Interruptions <= MaxInterruptions)
        {
            game.SaveScreenshot("Career interrupted");
            Report($"was interrupted: {e.Message.Split('\n')[0]}");
        }
        RecordIdleTime();
        return true;
    }

    void WaitAsPlanned(TownPlanner.Plan plan)
    {
        if (_idleTime == TimeSpan.Zero)
            _idleReason = RunTurn(turn =>
                $"{string.Join(' ', plan.MissingIds.Take(6))}, with {turn.Account.CountItems("food")} food, "
                + $"{turn.Account.CountItems("soft")} coins, {turn.Account.RunningCrafts.Count} of {turn.Account.Limits.CraftSlotLimit} crafts"
            );
        _idleTime += plan.WaitTime;
        game.Wait(plan.WaitTime);
    }

    void RecordIdleTime()
    {
        if (_idleTime > LongWait)
            Report($"waited {_idleTime:h\\:mm\\:ss} for {_idleReason}");
        if (_idleTime > LongestWait)
            LongestWait = _idleTime;
        _totalIdleTime += _idleTime;
        _idleTime = TimeSpan.Zero;
    }

    /// <summary>Tries out the next requests on the server, without saving. The client sends them later.</summary>
    TownPlanner.Plan CreatePlan(string mission)
    {
        try
        {
            return game.Pair.Server.Game.DryRun(
                game.Pair.GuestId,
                turn => new TownPlanner(turn).PrepareForMission(mission)
            );
        }
        catch (Refusal e)
        {
            throw new PlayException($"A planned request was refused: {e.Message}.");
        }
    }

    /// <summary>
    /// Closes everything that appears by itself, such as rewards and dialogues, until only the town is left for a
    /// moment.
    /// </summary>
    void DismissPrompts()
    {
        do
        {
            game.WaitForIdle();
            while (_tutorialPlayer.DoNextStep())
                game.WaitForIdle();
            game.ReturnToTown().Wait(ShortWait);
        } while (Screen.CurrentNode != Driver.TownNode);
    }

    /// <summary>Links an account, because that earns gems and is required later on anyway.</summary>
    void LinkAccount()
    {
        using var browser = new FakeBrowser();
        game.SendUiMessage("show_settingsScreen_node");
        if (!Driver.IsVisible("Link a Korvo account"))
            return;
        game.Tap("Link a Korvo account");
        browser.SubmitSignInForm(game.Pair, "register");
        game.Wait(ShortWait);
        Report("linked an account");
    }

    void FightMission(string mission)
    {
        RecordIdleTime();
        game.OpenMap(mission);
        string button = SelectSureWin(mission) ? "auto" : "Fight";

        // A dialogue or a reward can appear at any moment and receive the tap, so the tap is repeated.
        for (int tries = 0; tries < 12 && !IsBattleOpening(); tries++)
        {
            if (Screen.CurrentNode == "AutoBattlePopupNode")
            {
                game.Wait(ShortWait);
                _autoBattles++;
                return;
            }

            if (Screen.CurrentNode == "MapScreenNode")
                game.Tap(button).Wait(ShortWait);
            else if (Screen.CurrentNode == "PlayerNotReadyPopupNode")
                game.Tap("prepare_battle.continue".Translate()).Wait(ShortWait);
            else if (!IsInDialog || !_tutorialPlayer.DoNextStep())
                game.GoBack();
            game.WaitForIdle();
        }

        bool isNew = !HasWon(mission);
        game.EnterArena();
        var heroes = RunTurn(turn =>
            turn.Server.Battles.FindCurrentBattle(turn.Player).Execute(turn.Player, (_, side) => side.Heroes)
        );
        game.FightUntilResult(usesSpells: isNew);
        _battles++;

        if (Screen.CurrentNode != "BattleWinNode")
            Report($"lost {mission}");
        else if (isNew)
            Report(
                $"won {mission}, with {heroes.Where(hero => hero.HasFought).Average(hero => hero.HealthRatio):P0} of the heroes' health left"
            );
        if (Driver.IsVisible("Open the chest"))
            game.Tap("Open the chest");

        static bool IsBattleOpening() => Screen.CurrentNode is null or "BattleLoadingNode" or "PreBattleScreen";
    }

    /// <summary>Selects an expedition level, and returns whether an automatic battle is certain to win it.</summary>
    bool SelectSureWin(string mission)
    {
        if (BuiltContent.Game.Config.FindExpedition(mission) == null)
            return false;

        var expeditions = game.GetService<GrindBattlesStorage>();
        for (int tries = 0; tries < 4 && expeditions.CurrentMission?.ID != mission; tries++)
            game.Tap("harder");

        var purse = game.GetService<PlayerCurrencies>();
        return expeditions.CurrentMission is { AvailForAutoBattle: true } level
            && expeditions.AutoBattleProbability.IsSureWin()
            && level.AutoBattlePrice.TrueForAll(part => purse.IsHave(part.ItemId, part.ItemCount));
    }
}
