namespace Korvo.Tests.Social;

using Korvo.Const.Battle;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for the clan boss, with two players and the neighbours.</summary>
public sealed class ClanBossRuleTests() : ServerFixture(BuiltContent.Game)
{
    const string ClanId = "pots";

    static List<ClanChestTemplate> Chests => BuiltContent.Game.Tables.ClanBoss.Chests;

    static ClanChestModel GetChest(TestClient player)
    {
        return Json.Read<ClanChestModel>(player.GetLastPush(clan_chest));
    }

    /// <summary>Puts both players into one clan, and gives them what a battle costs.</summary>
    void CreateClan() =>
        RunTurn(
            Ada,
            turn =>
            {
                var clan = turn.GetRecords<Clan>()
                    .Add(
                        new()
                        {
                            Id = ClanId,
                            Name = "Pots",
                            PlainName = "pots",
                            Tag = "POTS",
                            Leader = Ada.Player.ID,
                        }
                    );
                foreach (var member in new[] { turn, turn.ForPlayer(Bob.Player.ID) })
                {
                    member.JoinClan(clan);
                    member.GrantBeyondLimits(turn.GetBossPeriod().Boss.Price);
                }
            }
        );

    static string StartBossBattle(TestClient player) =>
        player.SendRequest(try_battle_clan_boss_start, new TryBossBattleStartData()).Error;

    /// <summary>Ends the player's battle as if he had wounded the boss this many times.</summary>
    void InflictWounds(TestClient player, int wounds) =>
        RunTurn(
            player,
            turn =>
            {
                var result = BattleLifecycle.CreateResult("boss", BattleType.CLAN_BOSS, null, isWon: wounds > 0);
                turn.Account.ClanBoss.Fought = turn.GetBossPeriod().Number;
                turn.Account.ClanBoss.Battle = result.BattleId;
                turn.Publish(new BattleEnded(result, wounds > 0, []) { BossWounds = wounds });
            }
        );

    [Fact]
    public void A_simulated_boss_battle_counts_for_the_player_who_fights_it()
    {
        CreateClan();
        RunTurn(Ada, turn => new SimulatedActivities(turn).FightClanBoss());
        Assert.InRange(GetChest(Ada).PlayerWounds, 1, int.MaxValue);
    }

    [Fact]
    public void A_player_without_a_clan_is_offered_no_boss_battle()
    {
        // The client offers a battle to everybody who has not fought yet. So the server says that she has.
        Assert.True(GetChest(Ada).WasInBattle);
        Assert.False(GetChest(Ada).CanCollectChest);
    }

    [Fact]
    public void The_first_clan_chest_is_empty_before_anybody_wounds_the_boss()
    {
        CreateClan();
        var chest = GetChest(Ada);
        Assert.False(chest.WasInBattle);
        Assert.Equal(0, chest.ClanWounds);
        AssertCurrentChest(chest, level: 1, emptyAt: 0, fullAt: Chests[0].Wounds);
        Assert.Equal("error_clan_chest_none", SendRequest(Ada, clan_collect_chest));
    }

    [Fact]
    public void Wounds_inflicted_by_all_members_fill_the_clan_chests_one_by_one()
    {
        CreateClan();
        int woundsForFirstChest = Chests[0].Wounds;
        int woundsForBothChests = Chests[1].Wounds;

        InflictWounds(Ada, woundsForFirstChest - 1);
        Assert.Equal(1, GetChest(Bob).ChestLevel);

        InflictWounds(Bob, 1);
        var chest = GetChest(Ada);
        Assert.Equal(woundsForFirstChest, chest.ClanWounds);
        Assert.Equal(woundsForFirstChest - 1, chest.PlayerWounds);
        AssertCurrentChest(chest, level: 2, emptyAt: woundsForFirstChest, fullAt: woundsForBothChests);
        Assert.False(chest.CanCollectChest); // Only when the boss has left.
    }

    /// <summary>Checks the chest that the clan is filling, and the total wounds at which it is empty and full.</summary>
    static void AssertCurrentChest(ClanChestModel chest, int level, int emptyAt, int fullAt)
    {
        Assert.Equal(level, chest.ChestLevel);
        Assert.Equal(emptyAt, chest.CurrentChestWounds);
        Assert.Equal(fullAt, chest.WoundsToNextChest);
    }

    [Fact]
    public void Wounds_that_a_member_has_inflicted_still_count_when_he_leaves_and_returns()
    {
        CreateClan();
        InflictWounds(Bob, 5);
        Assert.Equal([0, 5], GetWoundsOfMembers());
        InflictWounds(Ada, 3);
        Assert.Equal([3, 5], GetWoundsOfMembers());

        Assert.Equal("ok", SendRequest(Bob, clan_leave));
        Assert.Equal([3], GetWoundsOfMembers());
        RunTurn(Bob, turn => turn.JoinClan(turn.GetRecords<Clan>().Find(ClanId)));
        Assert.Equal([3, 5], GetWoundsOfMembers());
    }

    /// <summary>The wounds in Ada's list of members: first her own, then Bob's.</summary>
    List<int> GetWoundsOfMembers()
    {
        return Json.Read<ClanPrivateModel>(Ada.GetLastPush(clan_get_member_info))
            .ClanPrivateInfo.Members.ConvertAll(member => member.InflictedWounds);
    }

    // The server sends the state of the boss together with that of the clan's chest.

    static long GetFoodForBossBattle(TestClient player) =>
        GetChest(player).Price.Single(part => part.Id == "food").Value;

    static bool HasFoughtBoss(TestClient player) => GetChest(player).WasInBattle;

    [Fact]
    public void Each_member_can_fight_a_boss_only_once_and_pays_for_it()
    {
        Assert.Equal(ServerError.ERROR_NO_CLAN, StartBossBattle(Ada));
        CreateClan();

        const long Price = 15;
        Assert.Equal(Price, GetFoodForBossBattle(Ada));
        long food = GetAmount(Ada, "food");
        Assert.Equal("ok", StartBossBattle(Ada));
        Assert.Equal(food - Price, GetAmount(Ada, "food"));
        Assert.Equal("error_clan_boss_fought", StartBossBattle(Ada));

        // She gets no second try by leaving the boss for another battle.
        Assert.Equal("ok", Ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" }).Error);
        Assert.Equal("error_clan_boss_fought", StartBossBattle(Ada));

        // She gets none after a battle without a wound either.
        InflictWounds(Ada, 0);
        Assert.Equal("error_clan_boss_fought", StartBossBattle(Ada));

        // There is another boss every day.
        Assert.True(HasFoughtBoss(Ada));
        Server.Step(TimeSpan.FromHours(25));
        Assert.False(HasFoughtBoss(Ada));
    }

    [Fact]
    public void A_boss_battle_interrupted_by_the_server_is_refunded_and_can_be_repeated()
    {
        CreateClan();
        long food = GetAmount(Ada, "food");
        Assert.Equal("ok", StartBossBattle(Ada));

        RestartServer();
        using var again = SignIn("ada");
        Assert.Equal(food, GetAmount(again, "food"));
        Assert.False(GetChest(again).WasInBattle);
        Assert.Equal("ok", StartBossBattle(again));
    }

    [Fact]
    public void A_player_still_fighting_when_the_boss_leaves_can_fight_the_next_once()
    {
        CreateClan();
        StartBattleAndWaitForNextBoss();

        Assert.Equal("ok", StartBossBattle(Ada));
        WaitForEndOfFirstBattle();
        Assert.Equal("error_clan_boss_fought", StartBossBattle(Ada));
    }

    /// <summary>The end of the first battle must not delete the price that is stored for the second.</summary>
    [Fact]
    public void A_restart_refunds_the_second_of_two_overlapping_boss_battles()
    {
        CreateClan();
        StartBattleAndWaitForNextBoss();
        long foodBefore = GetAmount(Ada, "food");
        Assert.Equal("ok", StartBossBattle(Ada));
        WaitForEndOfFirstBattle();
        Assert.Equal("error_clan_boss_fought", StartBossBattle(Ada)); // A refused try changes nothing.

        RestartServer();
        using var again = SignIn("ada");
        Assert.Equal(foodBefore, GetAmount(again, "food"));
        Assert.False(GetChest(again).WasInBattle); // She can repeat the battle.
    }

    /// <summary>
    /// Starts Ada's battle so late that the next boss comes before it has ended. She can pay for another one.
    /// </summary>
    void StartBattleAndWaitForNextBoss()
    {
        RunTurn(Ada, turn => turn.GrantBeyondLimits(turn.GetBossPeriod().Boss.Price));
        var first = GetChest(Ada);
        var end = DateTimeOffset.FromUnixTimeSeconds(first.NextResetTime);
        Server.Step(end - Server.Time.Now - TimeSpan.FromMinutes(3));
        Assert.Equal("ok", StartBossBattle(Ada));
        Server.Step(TimeSpan.FromMinutes(4));
        Assert.NotEqual(first.BossVisualId, GetChest(Ada).BossVisualId);
    }

    /// <summary>By starting her second battle, Ada has given up the first one.</summary>
    void WaitForEndOfFirstBattle()
    {
        var secondBattle = Server.Game.Battles.FindCurrentBattle(Ada.Player.ID);
        Assert.NotSame(secondBattle, FindOldestBattle());
        Server.Step(TimeSpan.FromSeconds(5));
        Assert.Same(secondBattle, FindOldestBattle());

        object FindOldestBattle() => Server.Game.Battles.FindUnfinishedBattle(Ada.Player.ID, missionId: null);
    }

    [Fact]
    public void Bosses_alternate_even_while_the_server_is_off()
    {
        CreateClan();
        var bosses = new List<string> { GetChest(Ada).BossVisualId };
        Server.Step(TimeSpan.FromDays(1));
        bosses.Add(GetChest(Ada).BossVisualId);
        Assert.NotEqual(bosses[0], bosses[1]);

        InflictWounds(Ada, Chests[0].Wounds);
        RestartServer(TimeSpan.FromDays(1));
        using var again = SignIn("ada");
        var last = GetChest(again);
        Assert.Equal(bosses[0], last.BossVisualId);

        // The wounds of the second boss have filled one chest. They do not count for the third boss.
        Assert.Equal(1, last.PreviousChestLevel);
        Assert.Equal(0, last.ClanWounds);
    }

    [Fact]
    public void When_the_boss_leaves_members_who_have_played_get_the_best_chest()
    {
        CreateClan();
        InflictWounds(Ada, Chests[1].Wounds); // Fills the first two chests.
        Assert.Equal("error_clan_chest_none", SendRequest(Ada, clan_collect_chest)); // The boss is still there.

        WaitForNextBoss();
        Assert.Equal(2, GetChest(Ada).PreviousChestLevel);
        Assert.Equal(0, GetChest(Bob).PreviousChestLevel); // He has done nothing.

        // Against the next boss, he does something.
        InflictWounds(Ada, Chests[1].Wounds);
        CraftPlank(Bob);
        WaitForNextBoss();
        Assert.Equal([2], OpenChests(Bob));
    }

    [Fact]
    public void A_member_who_has_only_crafted_something_also_gets_the_chest()
    {
        CreateClan();
        InflictWounds(Ada, Chests[1].Wounds);
        CraftPlank(Bob);

        WaitForNextBoss();
        Assert.True(GetChest(Bob) is { CanCollectChest: true, PreviousChestLevel: 2 });
        Assert.True(GetChest(Bob) is { ClanWounds: 0, ChestLevel: 1 }); // The next boss has new chests.
    }

    [Fact]
    public void A_player_who_leaves_the_clan_keeps_his_chest_but_gets_no_more()
    {
        CreateClan();
        InflictWounds(Ada, Chests[1].Wounds);
        CraftPlank(Bob);
        WaitForNextBoss();

        SendRequest(Bob, clan_leave);
        InflictWounds(Ada, Chests[0].Wounds);
        CraftPlank(Bob);
        WaitForNextBoss();
        Assert.Equal([2], OpenChests(Bob));
    }

    [Fact]
    public void Unopened_chests_of_several_bosses_wait_together()
    {
        CreateClan();
        foreach (int level in new[] { 2, 2, 1 })
        {
            InflictWounds(Ada, Chests[level - 1].Wounds);
            WaitForNextBoss();
        }
        Assert.Equal([2, 2, 1], OpenChests(Ada));
    }

    void WaitForNextBoss() => Server.Step(TimeSpan.FromHours(24));

    void CraftPlank(TestClient player) =>
        RunTurn(player, turn => turn.Publish(new ItemCrafted(turn.Config.CraftRecipesMap["make_plank"], [])));

    /// <summary>Opens all chests of the player, and returns their levels.</summary>
    static List<int> OpenChests(TestClient player)
    {
        var levels = new List<int>();
        while (GetChest(player) is { CanCollectChest: true } chest)
        {
            levels.Add(chest.PreviousChestLevel);
            var loot = player.SendRequest<ClanChestLootModel>(clan_collect_chest, new SimpleStringDto());
            Assert.True(loot.ClanChestLoot.Single(item => item.TemplateId == "soft").Count > 0);
        }
        Assert.Equal("error_clan_chest_none", SendRequest(player, clan_collect_chest));
        return levels;
    }

    [Fact]
    public void Neighbours_wound_the_boss_over_time_and_only_once()
    {
        RunTurn(
            Ada,
            turn =>
            {
                turn.CreateMissingNeighbourClans();
                turn.JoinClan(turn.GetRecords<Clan>().GetTop(nameof(Clan.PlainName), 100).Find(clan => clan.AutoJoin));
            }
        );
        List<int> wounds = [];
        for (int halfHour = 0; halfHour < 20; halfHour++)
        {
            Server.Step(TimeSpan.FromMinutes(30));
            wounds.Add(GetChest(Ada).ClanWounds);
        }
        Assert.True(wounds.Distinct().Count() > 2 && wounds[^1] > 5, string.Join(' ', wounds));
        Assert.Equal(0, GetChest(Ada).PlayerWounds);

        // When another player joins, the neighbours plan their fights again, but those who have fought do not repeat it.
        RunTurn(Bob, turn => turn.JoinClan(turn.ForPlayer(Ada.Player.ID).FindClan()));
        Server.Step(TimeSpan.FromHours(1));
        RunTurn(
            Ada,
            turn =>
            {
                foreach (var (id, count) in turn.GetRecords<ClanHunt>().Find(turn.FindClan().Id).Wounds)
                    Assert.Equal(turn.ForPlayer(id).Account.ClanBoss.LastWounds ?? 0, count);
            }
        );

        // The neighbours continue while the server is off.
        InflictWounds(Ada, 0);
        RestartServer(TimeSpan.FromDays(365));
        using var again = SignIn("ada");
        Assert.True(GetChest(again).CanCollectChest);
    }
}
