/*
 * Plays a whole fight on the client and checks that what the units show agrees with what happens
 * to them. The first test subscribes to weapon hits, damage and removed projectiles before the
 * fight runs, compares positions and animator states after each frame, and asserts once the fight
 * is over. Stretch adds up how long a fault lasts without a break, so that a lag of about one
 * frame can be tolerated. The second test takes pictures until the fight ends and then waits for
 * the survivors to cheer.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Workshop;

/// <summary>A whole fight is watched frame by frame, as a player with very good eyes would.</summary>
[Collection(nameof(OneClient))]
public sealed class FightersInSightTests
{
    const float Cell = 1.43f;

    /// <summary>The longest that something went wrong at a stretch, in the game's seconds.</summary>
    sealed class Stretch
    {
        /// <summary>
        /// The current stretch of each unit by its Uid, set back to 0 by the first frame that is
        /// right.
        /// </summary>
        readonly Dictionary<string, float> _running = [];
        /// <summary>
        /// Keeps its default value as long as nothing was ever wrong, which the check of crowding
        /// relies on.
        /// </summary>
        public (float Seconds, string Who) Longest;

        /// <summary>
        /// Call it once per unit and frame, because each call adds a whole Clock.Delta. Three wrong
        /// frames of 0.05, a right one and two more wrong ones give a longest stretch of 0.15.
        /// </summary>
        public void Note(IBattleUnit unit, bool isWrong)
        {
            float seconds = _running[unit.Uid] = isWrong ? _running.GetValueOrDefault(unit.Uid) + Clock.Delta : 0;
            if (seconds > Longest.Seconds) Longest = (seconds, $"{unit.Uid} at {Clock.Time:0.00}");
        }
    }

    [Theory]
    [InlineData(1, 60)]
    [InlineData(3, 20)]
    [InlineData(3, 60)]
    [InlineData(3, 144)]
    public void Blows_land_with_the_weapon_and_nobody_slides_stands_inside_another_or_outlasts_his_death(int speed, int framesASecond) =>
        Walk.Through("late", game =>
        {
            var sparring = new Sparring(game.Pair).Fight(speed);
            // The array is fixed here, so units that die are still watched until the end.
            var units = sparring.Units.ToArray();
            // When each weapon last arrived, by the clips themselves; and when each hit was shown.
            List<(string Who, double When)> arrivals = [], hits = [];
            foreach (var unit in units)
                unit.BodyNode.Get<BattleUnitAnimator>().HitObservable.Subscribe(_ => arrivals.Add((unit.Uid, Clock.Time)));
            var bus = sparring.Get<BattleMessenger>();
            bus.Subscribe<UnitReceiveDamageSignal>(signal =>
            {
                // Shots are left out, since their damage need not coincide with a clip of the
                // attacker.
                if (signal.AttackInfo.AttackType == AttackType.Melee) hits.Add((signal.AttackInfo.Attacker.Uid, Clock.Time));
            });
            var (sliding, treading, crowding, standing) = (new Stretch(), new Stretch(), new Stretch(), new Stretch());
            var places = units.ToDictionary(unit => unit, unit => unit.Position);
            List<float> shortOfTarget = [];
            // Measures how far from its target a projectile is when it is removed. The high
            // priority lets this run ahead of ordinary handlers of the signal.
            bus.Subscribe<RemoveEntityRemoteSignal>(signal =>
            {
                if (SceneObject.FindAll<ServerProjectileFxBehaviour>().FirstOrDefault(fx => IdOf(fx) == signal.Entity.Id) is { } fx)
                    shortOfTarget.Add(fx.CurrentPosition.GroundDistance(units.Single(unit => unit.Uid == signal.Entity.TargetUnitId).Position));
            }, highPriority: true);

            while (sparring.Status == BattleStatus.Update)
            {
                game.Pair.Wait(TimeSpan.FromSeconds(1.0 / framesASecond));
                foreach (var unit in units)
                {
                    string state = unit.BodyNode.Get<Animator>().State.Name;
                    // Movement is judged against the previous frame, so places may be updated only
                    // after the four notes.
                    bool hasMoved = places[unit] != unit.Position, isAlive = unit.BattleEntity.Health > 0;
                    sliding.Note(unit, hasMoved && state != "Walk");
                    treading.Note(unit, !hasMoved && state == "Walk");
                    standing.Note(unit, !isAlive && state is not ("Death" or "Gone"));
                    crowding.Note(unit, isAlive && units.Any(other =>
                        other != unit && other.IsAlive.Value && Vector3.Distance(other.Position, unit.Position) < 0.5f * Cell));
                    places[unit] = unit.Position;
                }
            }

            // A frame is as exact as anything can be shown.
            float frame = (float)speed / framesASecond, unnoticed = frame + 0.05f, shotSpeed = 20 * Cell;
            // Without enough hits, the checks below would prove little: Assert.All accepts an
            // empty list.
            Assert.True(hits.Count > 30 && shortOfTarget.Count > 30, "It was no fight.");
            Assert.All(hits, hit => Assert.Contains(arrivals, arrival => arrival.Who == hit.Who && Math.Abs(arrival.When - hit.When) <= unnoticed));
            // A shot may be 0.6 cells short, plus its flight in one frame. At speed 3 and 20
            // frames a second, a frame is 0.15 seconds, which allows 0.86 + 4.29 = 5.15 units.
            Assert.InRange(shortOfTarget.Max(), 0, 0.6f * Cell + shotSpeed * frame);
            Assert.All([sliding, treading, standing], fault => Assert.True(fault.Longest.Seconds <= unnoticed, $"{fault.Longest}"));
            // There is no tolerance here: not even one frame may show two living units closer than
            // half a cell.
            Assert.Equal(default, crowding.Longest);
        }, isDrawn: false);

    /// <summary>
    /// Gives null if the parent has no container, so such an effect matches no projectile that has
    /// an id.
    /// </summary>
    static string IdOf(ServerProjectileFxBehaviour fx) => fx.Transform.Parent.Object.Container?.Resolve<string>("Uid");

    [Fact]
    public void A_fight_is_photographed_from_its_first_step_to_the_cheers() => Walk.Through("late", game =>
    {
        var sparring = new Sparring(game.Pair).Fight();
        for (int picture = 1; sparring.Status == BattleStatus.Update; picture++)
        {
            game.Pair.Step(110);
            game.Pair.Eye.See(Path.Combine(Directory.CreateDirectory(Path.Combine(game.Pictures, "fight")).FullName, $"{picture}.png"), () => game.Pair.Step());
        }
        // The survivors are taken after the loop, when nobody can drop out of the fight any more.
        var winners = sparring.Units.Where(unit => unit.IsAlive.Value).ToArray();
        game.Pair.Until(() => winners.All(unit => unit.BodyNode.Get<Animator>().IsIn("Victory")), "the cheers");
    });
}
