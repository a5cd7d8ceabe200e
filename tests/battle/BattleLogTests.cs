/*
 * Feeds battle updates to a container without a scene and compares the lines that BattleLogsModel
 * makes of them. The local function Play raises one UpdateBattleModelSignal for a round with any
 * number of hits, on two fixed units. The container has to be started before the first signal, and
 * the wait in between gives the lines a known time.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Remote;
using Korvo.Tests.UI;

/// <summary>The log during a battle, without any units on the field.</summary>
public sealed class BattleLogTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().SignIn();

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void Each_hit_is_a_line_and_each_round_has_one_heading()
    {
        // The expected lines contain translated words such as "MISS!" and "Imp", so the language
        // is fixed first.
        SourceContent.LoadTexts("en");
        var battle = BattleContainer.Create(_pair, new() { Team = BattleTeamEnum.TEAM_ONE });
        battle.Start();
        var logs = battle.Resolve<BattleLogsModel>();
        var signals = battle.Resolve<BattleMessenger>();
        // The last line's time is checked below: 65 seconds are 1 minute and 5 seconds, written as
        // "1 : 5:".
        _pair.Wait(65);
        // Steps count from 0 and headings from 1. This call has no hits, yet brings the heading
        // "Round 1", and the next call for the same round must not repeat it.
        Play(0);
        Play(0, new BattleAttackTarget { Damage = 3, DamageMagic = 4 }, new BattleAttackTarget { Heal = 5 });
        Play(1, new BattleAttackTarget { IsDodge = true });
        Play(1, new BattleAttackTarget { Damage = 2 }, new BattleAttackTarget());

        // Each line ends with the target's health.
        string FormatDamage(int damage) => $"<color=red>-{damage}</color> (6 / 9)";
        // Four calls give two headings and five hits. Physical and magic damage are added up, and
        // a hit without any values is still a line, with a damage of 0.
        Assert.Equal(
            [
                "Round 1",
                FormatDamage(3 + 4),
                "<color=green>+5</color> (6 / 9)",
                "Round 2",
                "MISS! (6 / 9)",
                FormatDamage(2),
                FormatDamage(0),
            ],
            logs.BattleLog.Select(log => log is AttackLog hit ? hit.Damage_HP : $"Round {((RoundLog)log).Round}")
        );
        Assert.Equal("1 : 5:", ((AttackLog)logs.BattleLog[^1]).Time); // 65 seconds after the start.

        // If an attack hits several units, each of them is named, even if it has no model yet.
        Play(1, new() { Target = "foe", Damage = 1 }, new() { Target = "hero", Damage = 2 });
        // The attack as a whole names "foe", but each hit has a target of its own, which decides
        // name and health. The player is in TEAM_ONE, so the imp is red and the hero green.
        Assert.Equal(
            ["<color=red>Imp</color> 6", "<color=green>Conrad</color> 7"],
            logs.BattleLog.TakeLast(2).Cast<AttackLog>().Select(hit => $"{hit.Target} {hit.TargetHP}")
        );
        battle.Dispose();

        // The units are sent with the same health each time, so the lines end with (6 / 9)
        // whatever the damage. Hits without a target count for "foe".
        void Play(int round, params BattleAttackTarget[] hits) =>
            signals.RaiseEvent(
                new UpdateBattleModelSignal(
                    new()
                    {
                        CurrentStep = round,
                        entities =
                        [
                            new()
                            {
                                Id = "foe",
                                Name = "imp.name",
                                TeamSide = BattleTeamEnum.TEAM_TWO,
                                Health = 6,
                                HealthMax = 9,
                            },
                            new()
                            {
                                Id = "hero",
                                Name = "hero_5.name",
                                TeamSide = BattleTeamEnum.TEAM_ONE,
                                Health = 7,
                                HealthMax = 9,
                            },
                        ],
                        fire = hits.Length == 0 ? [] : [new() { targetId = "foe", dmgs = hits }],
                    },
                    false
                )
            );
    }
}
