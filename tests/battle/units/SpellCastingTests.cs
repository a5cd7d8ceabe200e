/*
 * Casts a bomb at a living enemy in a real battle and compares when the bomb explodes with when it
 * hurts. Damage is timed by a signal, while the explosion is timed by looking at the active
 * effects before each step. The bus must be subscribed to before the spell is cast.
 */
namespace Korvo.Tests.Battle;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Workshop;

/// <summary>Casts spells like a player, against the real server.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SpellCastingTests
{
    [Theory, InlineData(1), InlineData(3)]
    public void A_bomb_explodes_once_and_deals_its_damage_at_that_moment(int speed) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.StartBattle("camp_3_8")
                .PlaceHeroes(2) // More heroes would kill the enemy before the bomb bursts.
                .StartRound()
                .WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight");
            int player = game.GetService<Player>().ID;
            // The speed is set inside a turn of the server, since the battle runs there.
            game.Pair.Server.Game.RunTurn(
                player,
                turn =>
                    turn.Server.Battles.FindCurrentBattle(player).Execute(player, (battle, _) => battle.SetSpeed(speed))
            );
            game.Wait(2);
            var bus = SceneObject
                .FindActiveComponents<DummyPool>()[0]
                .Object.Scene.Container.Resolve<BattleMessenger>();
            List<double> explosionTimes = [];
            List<double> damageTimes = [];
            bus.Subscribe<UnitReceiveDamageSignal>(signal =>
            {
                // Damage of an effect without an attacker is taken as the bomb's, which leaves out
                // the blows of the fighters.
                if (signal.AttackInfo is { AttackType: AttackType.Effect, Attacker: null })
                    damageTimes.Add(Clock.Time);
            });
            var foe = PlacementActions.Battle.UnitsInBattle.Units.Values.First(unit =>
                unit.Team == TeamAttitude.Enemy && unit.IsAlive.Value
            );
            // The point is passed as a function, so the foe's cell is looked up when the function
            // is called.
            game.CastSpell(
                "spell_bomb_01",
                () => PlacementActions.GetScreenPoint(PlacementActions.Grid.GetCellPosition(foe.Position))
            );

            bool wasActive = false;
            for (int i = 0; i < 150; i++)
            {
                bool isActive = SceneObject
                    .FindActiveComponents<BaseFxBehaviour>()
                    .Any(fx => fx is { Name: "fx_spell_bomb", Stage: FxStage.Active });
                // Only the change from inactive to active counts. A bomb active for ten steps in a
                // row is one explosion, but one that starts again later is a second.
                if (isActive && !wasActive)
                    explosionTimes.Add(Clock.Time);
                wasActive = isActive;
                game.Pair.Step();
            }
            Assert.NotEmpty(damageTimes);
            // The first damage may differ from the single explosion by 0.3 seconds at speed 1 and
            // by 0.5 at speed 3, as a step covers more game time.
            Assert.Equal(damageTimes[0], Assert.Single(explosionTimes), 0.2 + 0.1 * speed);
        });
}
