namespace Korvo.Tests.Server;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// The simulator alone, on small fields that are drawn as text. Slashes or new lines separate the rows. "#" is blocked,
/// "o" is a hole, capital letters are team one, and small letters are team two. The arena is larger than the drawn
/// fields. Its other cells, to the right and below, are free.
/// </summary>
public sealed class FightTests
{
    static readonly FightingStyle Plain = new() { Corner = "plain", Beats = "none" };

    /// <summary>Hits for 100 damage once a second.</summary>
    static readonly Fighter Soldier = new()
    {
        Style = Plain,
        Attack = "melee",
        Health = 5000,
        DamageMin = 100,
        DamageMax = 100,
    };

    /// <summary>A target that never moves and does no damage.</summary>
    static readonly Fighter Dummy = Soldier with
    {
        DamageMin = 0,
        DamageMax = 0,
        StepsPerBlow = 1e6f,
        Effects = [new() { Does = EffectKind.Root }],
    };

    static BattleTables Rules => BuiltContent.Game.Tables.Battle;

    [Theory]
    [InlineData("plain"), InlineData("fast"), InlineData("armoured"), InlineData("half pierced")]
    [InlineData("critical"), InlineData("beaten"), InlineData("nimble")]
    public void Ten_seconds_of_attacks_deal_the_expected_damage(string kind)
    {
        FightingStyle strongAgainstPlain = new() { Corner = "sharp", Beats = Plain.Corner };
        FightingStyle dodgesAll = new()
        {
            Corner = Plain.Corner,
            Beats = Plain.Beats,
            Dodge = 100,
        };
        float halving = Rules.HalvingArmour;
        var (attacker, target, damage) = kind switch
        {
            "plain" => (Soldier, Dummy, 10 * 100),
            "fast" => (Soldier with { StepsPerBlow = 7.7f }, Dummy, 13 * 100), // an attack every 0.77 seconds
            "armoured" => (Soldier, Dummy with { Armour = halving }, 10 * 50),
            // Only half of the double armour counts.
            "half pierced" => (Soldier with { Piercing = 0.5f }, Dummy with { Armour = 2 * halving }, 10 * 50),
            "critical" => (Soldier with { Critical = 100 }, Dummy, 10 * 175),
            "beaten" => (Soldier with { Style = strongAgainstPlain }, Dummy, 10 * 125),
            "nimble" => (Soldier, Dummy with { Style = dodgesAll }, 0),
            _ => throw new ArgumentException(kind),
        };

        var bout = new SampleFight("Aa", attacker, target).Run(10 * Fight.StepsPerSecond);
        Assert.Equal(damage, bout['a'].DamageTaken);
    }

    /// <summary>
    /// "A" walks over the cells marked with "+", and then attacks "a". Slashes separate the rows, "#" is a wall, and
    /// "o" is a hole.
    /// </summary>
    [Theory]
    [InlineData(4, "A.o.a")] // He shoots across the hole.
    [InlineData(4, "A.#.a/.+...")] // One diagonal step, and the wall is no longer in the way.
    [InlineData(3, "A+..a")]
    [InlineData(1, "A.o.a/.++++")]
    [InlineData(1, "A.#.a/+.#.+/+.#+./.+++.")] // one of the shortest ways
    [InlineData(1, "Aoa/+++")] // Diagonal steps past a wall or a hole are not possible.
    [InlineData(1, "A#a/+#+/+#+/+++")]
    public void Fighters_walk_around_obstacles_until_the_target_is_in_reach(int reach, string field)
    {
        var bout = new SampleFight(field, Soldier with { Reach = reach }, Dummy);
        var walkedCells = new HashSet<GridPosition>();
        for (int i = 0; i < 100; i++)
            walkedCells.Add(bout.Run(1)['A'].Cell);
        walkedCells.Remove(new(0, 0)); // where he started

        Assert.Equal(bout.MarkedCells, walkedCells);
        Assert.NotEqual(0, bout['a'].DamageTaken);
    }

    [Fact]
    public void A_fighter_between_walls_stays_there_and_hits_nobody()
    {
        var bout = new SampleFight("A#/#a", Soldier, Dummy);
        var start = bout['A'].Cell;

        for (int i = 0; i < 100; i++)
            Assert.Equal(start, bout.Run(1)['A'].Cell);
        Assert.Equal(0, bout['a'].DamageTaken);
    }

    [Fact]
    public void A_fighter_blocked_by_another_waits_before_turning_back()
    {
        // "a" and "b" want to walk to "A" through the top row. When "b" has entered it, the only free way for "a" leads
        // back, and round below the walls ("#").
        const string field = """
            a......A.
            .##.####.
            .##b####.
            .........
            """;
        var bout = new SampleFight(field, Soldier, Dummy, Soldier);
        var start = bout['a'].Cell;

        // "a" begins to walk to the right. From this moment on, it counts as being on the next cell.
        GridPosition nextCell = new(start.X + 1, start.Y);
        bout.Run(1);
        Assert.Equal(nextCell, bout['a'].Cell);

        // When it arrives, "b" blocks the row. "a" waits for a second, in case the way becomes free again.
        int stepsToNextCell = (int)Soldier.StepsPerCell;
        bout.Run(stepsToNextCell + Fight.StepsPerSecond - 1);
        Assert.Equal(start.Y, bout['b'].Cell.Y);
        Assert.Equal(nextCell, bout['a'].Cell);

        // Then it begins to walk back.
        bout.Run(1);
        Assert.Equal(start, bout['a'].Cell);
    }

    [Fact]
    public void A_cell_stays_blocked_while_its_fighter_is_still_falling()
    {
        var shooter = Soldier with { Reach = 3 }; // "B"
        var runner = Soldier with { StepsPerCell = 2, DamageMin = 0, DamageMax = 0 }; // "A"
        var victim = Dummy with { Health = 1 }; // "a"
        var bout = new SampleFight("BA.ab/#####", shooter, runner, victim, Dummy);

        while (bout['a'].IsAlive)
            bout.Run(1);
        var cellOfVictim = bout['a'].Cell;

        // "A" now stands beside this cell, and must enter it to reach "b". But the victim falls for six steps.
        bout.Run(4);
        Assert.Equal(new(cellOfVictim.X - 1, 0), bout['A'].Cell);
        bout.Run(10);
        Assert.Equal(cellOfVictim, bout['A'].Cell);
    }

    [Fact]
    public void Healers_heal_the_most_wounded_ally_and_attack_if_nobody_is_wounded()
    {
        var healer = Soldier with { Style = Rules.Styles["role_healer"], Reach = 4, Healing = 300 };
        var bout = new SampleFight("A.a/BC", healer, Dummy, Dummy, Dummy);
        bout['B'].Health = 3900;
        bout['C'].Health = 3400;

        // He heals once a second.
        bout.Run(Fight.StepsPerSecond);
        Assert.Equal((3900, 3400 + 300), GetHealth());
        bout.Run(2 * Fight.StepsPerSecond);
        Assert.Equal((3900 + 300, 3400 + 300 + 300), GetHealth());

        // Both have at least 80 % of their 5000 health now, which does not count as wounded.
        Assert.Equal(0, bout['a'].DamageTaken);
        Assert.NotEqual(0, bout.Run(20)['a'].DamageTaken);

        (int, int) GetHealth() => (bout['B'].Health, bout['C'].Health);
    }

    [Fact]
    public void A_healing_skill_waits_for_a_wounded_ally_and_triggers_healing_perks()
    {
        var healer = Soldier with
        {
            Healing = 100,
            Skill = "light",
            SkillEnergy = 1,
            Effects = [.. Rules.Perks["perk_warm_light"], .. Rules.Perks["perk_hearth"]],
        };
        var bout = new SampleFight("A.a/B..", healer, Dummy, Dummy).Run(50);
        Assert.DoesNotContain(bout.Hits, fire => fire.Ability == "light");

        // "perk_warm_light" makes the skill heal twice the usual amount. "perk_hearth" adds a lasting effect.
        bout['B'].Health = 3000;
        Assert.Contains(bout.Run(20).Hits, fire => fire is { Ability: "light", Heal: 2 * 100 });
        Assert.True(bout['B'].HasAura(EffectKind.Mend));
    }

    [Theory]
    [InlineData("perk_stand_fast", false)]
    [InlineData("perk_frost_ring", true)] // It also slows enemies who are far away.
    public void A_skill_for_near_enemies_waits_for_them_unless_it_affects_all(string perk, bool isUsed)
    {
        var fighter = Soldier with { Reach = 4, Skill = "skill", SkillEnergy = 1, Effects = Rules.Perks[perk] };
        var bout = new SampleFight("A...a", fighter, Dummy).Run(50);
        Assert.Equal(isUsed, bout.Hits.Exists(hit => hit.Ability == "skill"));
    }

    /// <summary>Two players' squads with healers would otherwise fight until the time is up.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Healing_becomes_too_weak_to_save_anyone_but_only_in_duels(bool isDuel)
    {
        // "a" hits "B" for 100 damage a second, but "A" heals him for 300.
        var healer = Soldier with
        {
            Style = Rules.Styles["role_healer"],
            Reach = 4,
            Healing = 300,
        };
        var target = Dummy with { Health = 1000 };
        var bout = new SampleFight("A.Ba", healer, target, Soldier);
        if (isDuel)
            bout.RestartAsDuel();

        // At first, he is healed as soon as he has less than 80 % of his health, which is after the third hit.
        bout.Run(Rules.HealingTires * Fight.StepsPerSecond);
        Assert.InRange(bout['B'].Health, 700, 1000);

        // From now on, healing gets weaker in a duel. This is one second before the end of the round.
        bout.Run((Rules.RoundSeconds - 1 - Rules.HealingTires) * Fight.StepsPerSecond);
        bool isSaved = bout['B'].IsAlive;
        Assert.Equal(!isDuel, isSaved);
    }

    [Fact]
    public void Healing_that_began_before_healing_ended_in_a_duel_has_no_effect_afterwards()
    {
        var healer = Soldier with
        {
            Style = Rules.Styles["role_healer"],
            Reach = 4,
            Healing = 300,
            StepsPerBlow = 13, // So he is healing when the time is up.
        };
        var target = Dummy with { Health = 100_000 }; // He never has enough.
        var bout = new SampleFight("A.Ba", healer, target, Dummy).RestartAsDuel();
        bout['B'].Health = 1;
        bout.Run(Rules.HealingEnds * Fight.StepsPerSecond - 1);
        Assert.True(bout['A'].Attack.IsHealing);
        int health = bout['B'].Health;

        bout.Run(Fight.StepsPerSecond);
        Assert.Equal(health, bout['B'].Health);
    }

    [Fact]
    public void Duels_announce_weaker_healing_and_count_down_the_last_seconds()
    {
        string[] spells = ["spell_heal_01", "spell_bomb_01"];
        var squad = new Party(1, [Dummy with { Id = "hero" }], 1)
        {
            Spells =
            [
                .. spells.Select(
                    (id, slot) =>
                        Korvo.LocalServer.Spell.Create(BuiltContent.Game, new() { SpellId = id, Pos = slot }, count: 1)
                ),
            ],
        };
        var plan = BuiltContent.Game.CreateBattlePlan(
            BattleType.DUEL,
            squad,
            squad with
            {
                Player = 2,
            },
            "long",
            seed: 1
        );
        var notices = new Dictionary<FightNotice, float>();
        var seconds = new List<int>();
        var useless = new Dictionary<string, int>();
        new Battle(plan, Rules).RunToEnd(battle =>
        {
            var view = new BattleView(battle, battle.Sides[0]);
            foreach (var card in view.CreatePrivateState().Spells.Where(card => card.IsUsed))
                useless.TryAdd(card.Id, (int)battle.ElapsedSeconds);
            if (view.CreateSnapshot().Notice is not { } notice)
                return;
            notices.TryAdd(notice, battle.ElapsedSeconds);
            if (notice.SecondsLeft == null)
                seconds.Add((int)battle.ElapsedSeconds);
        });
        Assert.Equal(
            ["battle.healing_tires", "battle.healing_ends", "battle.time_short"],
            notices.Keys.Select(x => x.Key).Distinct()
        );
        Assert.Equal([Rules.HealingTires, Rules.HealingEnds], notices.Values.Take(2).Select(x => (int)x));
        Assert.Equal(
            [.. Enumerable.Range(Rules.HealingTires, 5), .. Enumerable.Range(Rules.HealingEnds, 5)],
            seconds.Distinct()
        );
        Assert.Equal(("spell_heal_01", Rules.HealingEnds), (Assert.Single(useless).Key, useless.Values.First()));
        Assert.Equal(Enumerable.Range(0, 21).Reverse(), notices.Keys.Skip(2).Select(x => x.SecondsLeft ?? -1));
    }

    [Fact]
    public void Permanent_and_temporary_healing_add_up()
    {
        // Each heals a part of the full health in each second.
        PerkEffect permanent = new() { Does = EffectKind.Mend, Amount = 0.01f };
        PerkEffect temporary = new()
        {
            Does = EffectKind.Mend,
            Amount = 0.03f,
            Seconds = 5,
        };
        var hero = Dummy with { Health = 5000, Wounds = 2500, Effects = [permanent, temporary] };

        var bout = new SampleFight("A.........a", hero, Dummy).Run(Fight.StepsPerSecond);

        Assert.Equal(2500 + 0.01f * 5000 + 0.03f * 5000, bout['A'].Health);
    }

    [Fact]
    public void A_unit_that_burns_to_death_and_revives_is_still_healed_in_the_same_second()
    {
        const int health = 1000;
        var victim = Soldier with
        {
            Health = health,
            Wounds = health - 1,
            Effects =
            [
                new() { Does = EffectKind.Rekindle, Amount = 0.5f },
                new()
                {
                    Does = EffectKind.Burn,
                    Amount = 1,
                    Seconds = 1,
                },
                new()
                {
                    Does = EffectKind.Mend,
                    Amount = 0.1f,
                    Seconds = 1,
                },
            ],
        };
        var bout = new SampleFight("A.........a", victim, Dummy).Run(Fight.StepsPerSecond);
        Assert.Equal(health * 0.5f + health * 0.1f, bout['A'].Health);
    }

    [Theory]
    [InlineData(1, 2, 4 + 2)] // Of two effects that lengthen the reach, only the stronger one counts.
    [InlineData(1, -1, 4 + 1 - 1)] // One that lengthens it and one that shortens it both count.
    public void Permanent_and_temporary_effects_change_the_reach(int permanent, int temporary, int reach)
    {
        PerkEffect always = new() { Does = EffectKind.Lengthen, Amount = permanent };
        PerkEffect forAWhile = new()
        {
            Does = EffectKind.Lengthen,
            Amount = temporary,
            Seconds = 5,
        };
        var archer = Dummy with { Reach = 4, Effects = [always, forAWhile] };

        var bout = new SampleFight("A.........a", archer, Dummy).Run(Fight.StepsPerSecond);

        Assert.Equal(reach, bout['A'].Reach);
    }

    [Fact]
    public void An_aura_renewed_by_each_attack_shows_its_full_duration_again()
    {
        var bout = new SampleFight("Aa", Soldier with { Effects = Rules.Perks["perk_frost"] }, Dummy);

        // It lasts for two seconds. He attacks every second, so at least half of the time is always left.
        for (int i = 0; i < 10; i++)
            Assert.InRange(bout.Run(10)['a'].FindAura(EffectKind.Slow).RemainingFraction, 0.5f, 1);
    }

    [Fact]
    public void A_fighter_taunted_twice_attacks_the_last_one_who_taunted()
    {
        PerkEffect taunt = new()
        {
            Does = EffectKind.Draw,
            Whom = EffectTarget.Foes,
            Seconds = 10,
        };
        var guard = Dummy with { Effects = [.. Dummy.Effects, taunt] };

        // Both guards taunt when the fight starts: first "A", then "B".
        var bout = new SampleFight("A.a/B..", guard, Soldier with { Reach = 4 }, guard).Run(30);
        Assert.Equal(0, bout['A'].DamageTaken);
        Assert.NotEqual(0, bout['B'].DamageTaken);
    }

    [Fact]
    public void When_the_time_is_up_the_side_with_more_health_left_wins()
    {
        var bout = new SampleFight("Ao.a", Dummy, Dummy);
        bout['a'].Health--;
        Assert.Equal(BattleTeamEnum.TEAM_ONE, GetWinnerWhenTimeIsUp(bout));
    }

    [Fact]
    public void When_the_time_is_up_a_beast_that_has_lost_no_skin_wins()
    {
        // A beast with many skins cannot die. When it has lost all its health, a skin bursts, and it is healthy again.
        var beast = Dummy with
        {
            HasManySkins = true,
        };
        var bout = new SampleFight("Ao.a", Dummy, beast);
        bout['a'].Health--; // too little for a skin
        Assert.Equal(BattleTeamEnum.TEAM_TWO, GetWinnerWhenTimeIsUp(bout));
    }

    static BattleTeamEnum GetWinnerWhenTimeIsUp(SampleFight bout)
    {
        bout.Run(Rules.RoundSeconds * Fight.StepsPerSecond - 1);
        Assert.False(bout.Fight.IsOver);
        return bout.Run(1).Fight.Winner;
    }

    [Theory, InlineData(1, 13), InlineData(3, 14)]
    public void A_large_beast_is_attacked_from_its_edge(int reach, int hits)
    {
        const int beastColumn = 6;
        const int girth = 1; // It also covers the cells around its own.
        const string field = "........../........../A.....a.../........../..........";
        var bout = new SampleFight(field, Soldier with { Reach = reach }, Dummy with { Girth = girth });

        bout.Run(15 * Fight.StepsPerSecond);

        Assert.Equal(new GridPosition(beastColumn - girth - reach, 2), bout['A'].Cell);
        // He hits for 100 damage a second, except in the one or two seconds in which he walks there.
        Assert.Equal(hits * 100, bout['a'].DamageTaken);
    }

    /// <summary>This is the same for large beasts, and for attacks from a distance.</summary>
    /// <param name="girth">How many more cells the beast covers on each side of its own.</param>
    [Theory]
    [InlineData(0, 1, "Aa")]
    [InlineData(0, 3, "A..a")]
    [InlineData(1, 1, "...../A.a../.....")] // Slashes separate the three rows.
    [InlineData(1, 3, "......./A...a../.......")]
    public void A_beast_with_many_skins_loses_them_one_by_one_and_never_dies(int girth, int reach, string field)
    {
        const int skinHealth = 250;
        var beast = Dummy with { Girth = girth, Health = skinHealth, HasManySkins = true };
        var bout = new SampleFight(field, Soldier with { Reach = reach }, beast);

        // Every third hit of 100 damage bursts a skin, and does only the 50 damage that this skin has left.
        bout.Run(10 * Fight.StepsPerSecond);
        Assert.True(bout['a'].IsAlive);
        Assert.Equal(3, bout['a'].BurstSkinCount);
        Assert.Equal(skinHealth - 100, bout['a'].Health);
        Assert.Equal(3 * skinHealth + 100, bout['a'].DamageTaken);

        // When the time is up, a burst skin is enough to win.
        Assert.Equal(BattleTeamEnum.TEAM_ONE, bout.Run(Rules.RoundSeconds * Fight.StepsPerSecond).Fight.Winner);
    }

    [Fact]
    public void A_tester_can_move_a_large_unit_only_where_all_its_cells_are_free()
    {
        int[] column = [.. Enumerable.Repeat((int)CellType.EnemySpawn, ArenaMap.Height)];
        var map = new ArenaMap { Cells = [.. Enumerable.Repeat(column, ArenaMap.Width)] };
        var round = new Round(map, [Dummy with { Id = "beast", Girth = 1 }, Dummy with { Id = "guard" }]);
        var tester = new Party(Player: 1, Heroes: [], Limit: 1);
        var plan = new BattlePlan(
            Id: "",
            BattleType.CLAN_BOSS,
            MissionId: null,
            Scene: "",
            Rounds: [round],
            Parties: [tester],
            Seed: 1
        );
        var battle = new Battle(plan, Rules); // It places both enemies.
        var beast = battle.Grid.Units.Find(unit => unit.Id == "beast");
        var guard = battle.Grid.Units.Find(unit => unit.Id == "guard");

        // The beast also covers the eight cells around its own. Here, some of them would be outside the arena.
        Assert.Throws<Refusal>(() => MoveBeast(new(0, 2)));

        // Here, the guard would stand on one of them.
        GridPosition besideGuard = new(guard.Cell.X + 1, guard.Cell.Y);
        Assert.Throws<Refusal>(() => MoveBeast(besideGuard));

        // It may overlap the cells that it leaves.
        GridPosition besideOldCell = new(beast.Cell.X + 1, beast.Cell.Y);
        MoveBeast(besideOldCell);
        Assert.Equal(besideOldCell, beast.Cell);
        Assert.Equal(guard, battle.Grid.FindOccupant(guard.Cell));

        void MoveBeast(GridPosition cell) => battle.TeleportUnit(battle.Sides[0], "beast", cell);
    }

    [Fact]
    public void Every_perk_changes_a_fight()
    {
        // "A" has the perk. He stands among his friends, far in front of them, or behind them.
        string[] fields =
        [
            "..B......a/CAD......b/.........c",
            ".BC......a/D....A...b/.........c",
            "A..B.....a/C........b/D........c",
        ];
        string[] roles = ["role_warrior", "role_archer", "role_healer"];
        var trials = (
            from field in fields
            from role in roles
            select (Field: field, Role: role, Without: Simulate(field, role, []))
        ).ToList();
        Assert.Empty(
            Rules
                .Perks.Where(perk =>
                    trials.All(trial => Simulate(trial.Field, trial.Role, perk.Value) == trial.Without)
                )
                .Select(perk => perk.Key)
        );

        // The hero always has a skill, so that perks for energy have an effect too.
        static string Simulate(string field, string role, List<PerkEffect> perk)
        {
            var common = Soldier with
            {
                Health = 3000,
                Armour = 40,
                Critical = 30,
                Healing = 60,
                SkillEnergy = 6,
                SkillRest = 80,
            };
            var hero = common with
            {
                Style = Rules.Styles[role],
                Reach = Rules.Styles[role].Reach,
                Effects =
                [
                    new()
                    {
                        When = EffectTrigger.Skill,
                        Does = EffectKind.Aim,
                        Amount = 1,
                    },
                    .. perk,
                ],
                HasManySkins = true,
            };
            var bout = new SampleFight(
                field,
                [
                    .. field
                        .Where(char.IsLetter)
                        .Select(sign =>
                            sign switch
                            {
                                'A' => hero,
                                'C' or 'c' => common with { Reach = 4 },
                                _ => common,
                            }
                        ),
                ]
            );
            return string.Join(
                ' ',
                Enumerable
                    .Range(0, 600)
                    .SelectMany(_ => bout.Run(1).Field.Units.ConvertAll(who => (who.Health, who.Cell)))
            );
        }
    }

    [Theory]
    [InlineData("camp_2_5", "rule_spring")]
    [InlineData("camp_2_6", null)] // It begins in the second round.
    public void A_special_rule_holds_from_its_round_on(string mission, string ruleOfFirstRound)
    {
        var content = BuiltContent.Game;
        var party = new Party(Player: 1, Heroes: [Dummy], Limit: 1);
        var plan = content.CreateBattlePlan(content.Config.GetMission(mission), party, id: "any", seed: 1);
        Assert.Equal(ruleOfFirstRound, plan.Rounds[0].Special?.Id);
        Assert.All(plan.Rounds[1..], round => Assert.NotNull(round.Special));
    }

    [Fact]
    public void Crowded_fights_never_overlap_always_end_and_repeat_with_the_same_seed()
    {
        var content = BuiltContent.Game;
        var balance = new BattleSimulator(BuiltContent.Game);
        var plan = content.CreateBattlePlan(
            balance.Story[^2],
            balance.CreateParty(balance.Story[^1]),
            "crowd",
            seed: 1
        );
        var lairs = content.Tables.ClanBoss.Bosses.ConvertAll(boss => boss.Arena);
        var maps = Rules.Arenas.Where(arena => !lairs.Contains(arena.Key)).SelectMany(arena => arena.Value.Maps);
        foreach (var map in maps)
        {
            var there = plan with { Rounds = [plan.Rounds[^1] with { Map = map }] };
            Assert.Equal(Simulate(there), Simulate(there));
            Assert.NotEqual(Simulate(there), Simulate(there with { Seed = 2 }));
        }

        int Simulate(BattlePlan played)
        {
            var course = new HashCode();
            var end = balance.Simulate(
                played,
                battle =>
                {
                    var living = battle.Grid.Units.FindAll(who => who.IsAlive);
                    Assert.Distinct(living.SelectMany(who => new[] { who.LeavingCell, who.Cell }.Distinct()));
                    Assert.All(living, who => Assert.True(battle.Grid.IsWalkable(who.Cell)));
                    living.ForEach(who => course.Add((who.Health, who.Cell)));
                }
            );
            Assert.All(end.Grid.Units.Where(who => who.IsAlive), who => Assert.Equal(end.Winner, who.Team));
            return course.ToHashCode();
        }
    }

    [Fact]
    public void Story_battles_have_no_distant_melee_hits_and_no_overlapping_fighters()
    {
        var content = BuiltContent.Game;
        var balance = new BattleSimulator(BuiltContent.Game);
        var farthestHit = 0f;
        var nearestPair = float.MaxValue;
        var escapes = 0;
        foreach (var mission in balance.Story)
            for (int seed = 0; seed < 10; seed++)
                balance.Simulate(
                    content.CreateBattlePlan(mission, balance.CreateParty(mission), "watched", seed),
                    battle =>
                    {
                        var living = battle.Grid.Units.FindAll(who => who.IsAlive);
                        for (int i = 0; i < living.Count; i++)
                            foreach (var other in living.Take(i))
                                nearestPair = Math.Min(nearestPair, GetDistance(living[i], other));
                        if (battle.Fight == null)
                            return;
                        var blows = battle.Fight.EffectResolver.HitEvents.Where(fire =>
                            fire.Ability.StartsWith("melee")
                        );
                        foreach (var blow in blows.Where(blow => blow.Target.IsAlive))
                            if (IsAway(blow.Source) || IsAway(blow.Target))
                                continue;
                            else if (!blow.IsDodged)
                                farthestHit = Math.Max(farthestHit, GetDistance(blow.Source, blow.Target));
                            else if (GetDistance(blow.Source, blow.Target) > 1.5f)
                                escapes++;
                    }
                );
        Assert.True(escapes > 0, "No unit ever stepped away from an attack.");
        Assert.InRange(farthestHit, 1, 1.3f);
        Assert.InRange(nearestPair, 0.99f, 1);

        static float GetDistance(BattleUnit one, BattleUnit other) =>
            Vector2.Distance(GetNearestEdge(one, other.Position), GetNearestEdge(other, one.Position));

        // Returns the nearest point of the unit's area, because large units cover several cells.
        static Vector2 GetNearestEdge(BattleUnit who, Vector2 to)
        {
            var girth = new Vector2(who.Fighter.Girth);
            return Vector2.Clamp(to, who.Position - girth, who.Position + girth);
        }

        // A skill may have moved one of them directly after the hit.
        static bool IsAway(BattleUnit who) =>
            who.State == UnitState.push
            || who.HasAura(EffectKind.Pull)
            || who.HasAura(EffectKind.Leap)
            || who.HasAura(EffectKind.Blink);
    }

    [
        Theory,
        InlineData("hero_1", "wpn_sword_warrior_01", 1, "melee"),
        InlineData("hero_5", "wpn_crossbow_archer_01", 5, "bolt")
    ]
    [InlineData("hero_12", "wpn_knife_assassin_01", 2, "bolt"), InlineData("hero_4", null, 4, "magic")]
    public void The_weapon_decides_how_a_hero_attacks(string id, string weapon, int reach, string attack)
    {
        var content = BuiltContent.Game;
        var hero = content.CreateNewPlayer().Player.Deck.Find(one => one.TemplateId == id);
        List<InventoryItemDto> worn =
            weapon == null
                ? []
                : [new() { TemplateId = content.Config.ItemArtifacts.Find(item => item.BID == weapon).ID }];

        HeroRules.UpdateHero(hero, worn, content.Tables, content.Config);
        var fighter = content.CreateFighter(hero, worn);

        Assert.Equal(reach, fighter.Reach);
        Assert.Equal(attack, fighter.Attack);
        Assert.True(fighter.IsHero);
    }

    [Fact]
    public void Every_hero_with_a_crossbow_shoots_a_visible_projectile()
    {
        var content = BuiltContent.Game;
        string crossbow = content.Config.ItemArtifacts.Find(item => item.BID == "wpn_crossbow_archer_01").ID;
        foreach (var hero in content.CreateNewPlayer().Player.Deck)
        {
            HeroRules.UpdateHero(hero, [new() { TemplateId = crossbow }], content.Tables, content.Config);
            var fighter = content.CreateFighter(hero, [new() { TemplateId = crossbow }]);

            // Some skills strike together with an ordinary attack, so they need a projectile, too.
            string[] abilities = fighter.StrikesWithSkill ? [fighter.Attack, fighter.Skill] : [fighter.Attack];
            foreach (string ability in abilities)
                Assert.True(
                    BuiltContent.ClientConfigs.AbilitiesConfig.GetConfig(ability).ProjectileFX != null,
                    $"{ability} of {hero.TemplateId} has no projectile"
                );
        }
    }

    /// <summary>A fight on a drawn field. The units get its letters in reading order.</summary>
    sealed class SampleFight
    {
        public SampleFight(string drawing, params Fighter[] fighters)
        {
            var signs = drawing
                .ReplaceLineEndings("/")
                .Split('/')
                .SelectMany((row, y) => row.Select((sign, x) => (Sign: sign, Cell: new GridPosition(x, y))))
                .ToList();
            int[][] cells = [.. Enumerable.Range(0, ArenaMap.Width).Select(_ => new int[ArenaMap.Height])];
            foreach (var (sign, cell) in signs)
                cells[cell.X][cell.Y] = sign switch
                {
                    '#' => (int)CellType.Blocked,
                    'o' => (int)CellType.BlockedButHole,
                    _ => 0,
                };
            Field = new(new() { Cells = cells });
            MarkedCells = [.. signs.Where(one => one.Sign == '+').Select(one => one.Cell)];
            var starts = signs.Where(one => char.IsLetter(one.Sign) && one.Sign != 'o');
            foreach (var ((sign, cell), fighter) in starts.Zip(fighters))
                Field.Place(
                    new(
                        fighter with
                        {
                            Id = $"{sign}",
                        },
                        char.IsUpper(sign) ? BattleTeamEnum.TEAM_ONE : BattleTeamEnum.TEAM_TWO
                    ),
                    cell
                );
            Fight = new(Rules, Field, new(1));
        }

        public BattleGrid Field { get; }

        /// <summary>The cells drawn as "+". They are free.</summary>
        public HashSet<GridPosition> MarkedCells { get; }
        public Fight Fight { get; private set; }

        /// <summary>All hits so far.</summary>
        public List<HitEvent> Hits { get; } = [];
        public BattleUnit this[char sign] => Field.Units.Find(who => who.Id[0] == sign);

        public SampleFight Run(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                Fight.Step();
                Hits.AddRange(Fight.EffectResolver.HitEvents);
            }
            return this;
        }

        /// <summary>Starts the fight again, as one between players.</summary>
        public SampleFight RestartAsDuel()
        {
            Fight = new(Rules, Field, new(1), isBetweenPlayers: true);
            return this;
        }
    }
}
