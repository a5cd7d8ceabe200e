namespace Korvo.Workshop;

using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// The battles and other activities of a simulated player outside his town. Each is played to its end at once, by the
/// server's rules. The methods return the time that it would take a person.
/// </summary>
sealed class SimulatedActivities(Turn turn)
{
    /// <summary>The time of a battle besides its fights: for loading, placing the heroes, and the result.</summary>
    public static readonly TimeSpan BattleOverhead = TimeSpan.FromSeconds(20);

    /// <summary>The time to start an automatic battle and to collect its rewards.</summary>
    public static readonly TimeSpan AutoBattleTime = TimeSpan.FromSeconds(6);

    readonly BattleSimulator _simulator = new(turn.Content);
    readonly Account _account = turn.Account;

    public TimeSpan PlayMission(MissionDTO mission) =>
        PlayBattle(
            turn.Content.CreateBattlePlan(
                mission,
                turn.CreateParty(mission.DeckSizeUnit),
                _account.CreateUid(),
                turn.Random.Next()
            ),
            mission.Price
        );

    /// <summary>Runs an automatic battle, on an expedition that the heroes cannot lose.</summary>
    public TimeSpan RunAutoBattle(MissionDTO expedition)
    {
        turn.ExecuteRequest(run_auto_battle, new TryAutoBattleStartData { MissionId = expedition.Id });
        return AutoBattleTime;
    }

    /// <summary>The tower floor that the player has reached; null after the last one.</summary>
    public TowerMissionClientView NextFloor =>
        turn.Config.TowerMissions.Find(floor => floor.Level == _account.Info.TowerLevel);

    /// <summary>Whether the player looks strong enough for the next floor, and can pay for it.</summary>
    public bool CanPlayNextFloor =>
        NextFloor is { } floor
        && _account.SquadPower > floor.Power
        && floor.Price.TrueForAll(part => _account.CountItems(part.Id) >= part.Value);

    /// <summary>Plays a floor of the tower, even if the player has not reached it yet.</summary>
    public TimeSpan PlayTowerFloor(TowerMissionClientView floor)
    {
        _account.Info.TowerLevel = floor.Level;
        return PlayBattle(
            turn.Content.CreateBattlePlan(floor, turn.CreateParty(), _account.CreateUid(), turn.Random.Next()),
            floor.Price
        );
    }

    /// <summary>Plays a rated battle against a bot with a similar rating.</summary>
    public TimeSpan PlayRatedBattle()
    {
        var ladder = turn.Content.Tables.Ladder;
        var standing = turn.GetUpdatedStanding();
        var rival = turn.FindEqualOpponent(turn.GetNeighbours(), standing.Rating);
        var plan = turn.Content.CreateBattlePlan(
            BattleType.RATING_PVP,
            CreateSquad(),
            rival.CreateParty(),
            _account.CreateUid(),
            turn.Random.Next()
        );
        standing.Battle = plan.Id;
        standing.RivalRating = rival.GetUpdatedStanding().Rating;
        standing.Met[rival.Account.Id] = turn.UnixNow;
        return PlayBattle(plan, ladder.Price) + TimeSpan.FromSeconds(ladder.SearchSeconds + ladder.CountdownSeconds);
    }

    /// <summary>The two strongest melee heroes, and behind them the strongest of the others.</summary>
    Party CreateSquad()
    {
        const int inFront = 2;
        var party = turn.CreateParty();
        var heroes = party.Heroes.OrderByDescending(hero => hero.Power).ToList();
        var front = heroes.Where(hero => !hero.IsShooter).Take(inFront).ToList();
        return party with { Heroes = [.. front, .. heroes.Except(front).Take(party.Limit - front.Count)] };
    }

    /// <summary>The hardest labyrinth that is unlocked; null if there is none.</summary>
    public string HardestLabyrinth =>
        turn
            .Content.Tables.Labyrinth.Labyrinths.FindLast(one =>
                _account.GetMissionState(one.After) == MissionState.Complete
            )
            ?.Id;

    public TimeSpan ExploreLabyrinth() => new LabyrinthExplorer(turn).Explore(HardestLabyrinth).Duration;

    /// <summary>Fights the clan's boss, as do the other members. Joins a suitable clan first if necessary.</summary>
    public TimeSpan FightClanBoss()
    {
        var period = turn.GetBossPeriod();
        var boss = period.Boss;
        if (turn.FindClan() == null)
        {
            turn.CreateMissingNeighbourClans();
            var botClans = turn.Content.Tables.Clans.Clans.Select(clan => turn.GetRecords<Clan>().Find(clan.Id));
            turn.JoinClan(botClans.MinBy(clan => Math.Abs(clan.Power / clan.Members.Count - _account.SquadPower)));
        }

        var ownPlan = turn.Content.CreateBattlePlan(boss, turn.CreateParty(), _account.CreateUid(), turn.Random.Next());
        // The server only counts the wounds of the battle that is registered here.
        _account.ClanBoss.Fought = period.Number;
        _account.ClanBoss.Battle = ownPlan.Id;
        var time = PlayBattle(ownPlan, boss.Price);

        foreach (var mate in turn.GetClanMembers().Where(mate => mate.Account != _account))
        {
            // The id is not used, because the wounds are recorded directly.
            var plan = turn.Content.CreateBattlePlan(boss, mate.CreateParty(), id: "hunt", turn.Random.Next());
            mate.RecordBossWounds(_simulator.Simulate(plan).BossWounds);
        }
        return time;
    }

    /// <summary>Opens the chests that the last victories have filled: the ladder's and the clan's.</summary>
    public void OpenBattleChests()
    {
        var ladder = turn.Content.Tables.Ladder;
        var standing = turn.GetUpdatedStanding();
        // Without these checks, the server's refusal would undo the whole turn.
        bool hasTakenChestToday = standing.ChestDay == DateOnly.FromDateTime(turn.Today.Date);
        bool isUnderDailyLimit = !hasTakenChestToday || standing.ChestsTaken < ladder.ChestsADay;
        if (isUnderDailyLimit && standing.ChestWins >= ladder.WinsForChest)
            turn.ExecuteRequest(battle_chest_reward, new SimpleStringDto());

        var clan = turn.FindClan();
        if (clan == null || !turn.HasFoughtBoss())
            return;

        // The server gives the clan's chest when the boss leaves. The simulated player gets it at once.
        int wounds = turn.GetOrCreateHunt(clan).Total;
        _account.ClanBoss.Chest = turn.Content.Tables.ClanBoss.Chests.CountFilledChests(wounds);
        if (_account.ClanBoss.Chest > 0)
            turn.ExecuteRequest(clan_collect_chest, new SimpleStringDto());
    }

    /// <summary>Collects the rewards of all completed quests, and returns the ids of these quests.</summary>
    public List<string> CollectQuestRewards()
    {
        var done = _account.StoryQuests.FindAll(quest => quest.Status == QuestStatus.Completed);
        foreach (var quest in done)
            turn.ExecuteRequest(quest_complete, new SimpleStringDto { Data = quest.Id });
        return done.ConvertAll(quest => quest.QuestId);
    }

    TimeSpan PlayBattle(BattlePlan plan, List<ShortItemDto> price)
    {
        turn.Pay(price);
        var battle = _simulator.Simulate(plan);
        turn.Publish(BattleLifecycle.CreateBattleEnded(battle, battle.Sides[0]));
        return BattleOverhead + BattleSimulator.GetDuration(battle);
    }
}
