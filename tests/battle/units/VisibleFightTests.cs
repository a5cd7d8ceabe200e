/*
 * Plays battles on a client and a server and checks them as a spectator would. The first test
 * steps through a sample fight frame by frame, collects hits from signals and the worst value of
 * each visual fault, and judges them after the fight, with limits that partly depend on speed and
 * frame rate. Others watch the camera, cut a connection in the middle of a battle, or save
 * pictures. Each test runs inside a PlaySession, and the shared collection keeps them from running
 * in parallel.
 */
namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.UI;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Presentation;
using Korvo.Workshop;

/// <summary>Watches a whole fight frame by frame, to find mistakes that a player could notice.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class VisibleFightTests
{
    const float Cell = 1.43f;

    /// <summary>The longest time for which something was wrong without a break, in seconds of the game.</summary>
    sealed class FaultTimer
    {
        readonly Dictionary<string, float> _running = [];
        /// <summary>
        /// Only grows and is not reset, so a run without faults leaves the default (0, null). The
        /// check for overlaps relies on that.
        /// </summary>
        public (float Seconds, string Who) Longest;

        /// <summary>
        /// Has to be called once per frame and unit, because each call adds the length of the
        /// current frame. Three wrong frames of 0.05 seconds give 0.15; one correct frame starts
        /// the count again from 0.
        /// </summary>
        public void Update(IBattleUnit unit, bool isWrong)
        {
            float seconds = isWrong ? _running.GetValueOrDefault(unit.Uid) + Clock.Delta : 0;
            _running[unit.Uid] = seconds;
            if (seconds > Longest.Seconds)
                Longest = (seconds, $"{unit.Uid} at {Clock.Time:0.00}");
        }
    }

    /// <summary>
    /// The game time per frame is the speed divided by the frame rate: about 0.017, 0.15, 0.05 and
    /// 0.021 seconds in these cases.
    /// </summary>
    [Theory]
    [InlineData(1, 60)]
    [InlineData(3, 20)]
    [InlineData(3, 60)]
    [InlineData(3, 144)]
    public void Hits_match_the_animations_and_units_never_slide_or_overlap(int speed, int framesPerSecond) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var sparring = new SampleBattle(game.Pair).StartFight(speed);
            var units = sparring.Units.ToArray();
            // When each weapon has hit according to its animation, and when each hit was shown.
            List<(string Who, double When)> arrivals = [];
            List<(string Who, double When)> hits = [];
            bool hasSeenTrail = false;
            foreach (var unit in units)
            {
                var animator = unit.BodyNode.GetComponent<BattleUnitAnimator>();
                animator.HitObservable.Subscribe(_ =>
                {
                    arrivals.Add((unit.Uid, Clock.Time));
                    hasSeenTrail |= unit
                        .BodyNode.Object.GetComponentsInChildren<ParticleSystem>()
                        .Any(trail => trail is { Name: "swing", IsVisible: true });
                });
                // A unit that jumps at its target hits it on landing.
                unit.BodyNode.GetComponent<Animator>().StateEntered += (_, state) =>
                {
                    if (state.Name == UnitAnimationState.JUMP_FINISHED)
                        arrivals.Add((unit.Uid, Clock.Time));
                };
            }
            var bus = sparring.GetService<BattleMessenger>();
            bus.Subscribe<UnitReceiveDamageSignal>(signal =>
            {
                // Melee hits are compared with the animations; projectiles are judged by their
                // distance from the target instead.
                if (signal.AttackInfo.AttackType == AttackType.Melee)
                    hits.Add((signal.AttackInfo.Attacker.Uid, Clock.Time));
            });

            var slidingUnits = new FaultTimer();
            var unitsWalkingInPlace = new FaultTimer();
            var overlappingUnits = new FaultTimer();
            var standingDeadUnits = new FaultTimer();
            var lastPositions = units.ToDictionary(unit => unit, unit => unit.Position);
            bool hasSeenStun = false;

            // The damage numbers, in pixels.
            var canvas = SceneObject.FindActiveComponents<Korvo.App.BattleUiLinks>().Single().Transform;
            Dictionary<FloatingNumber, Vector2> lastNumberPositions = [];
            float maxNumberOverlap = 0;
            float maxNumberJump = 0;
            float maxDistanceFromUnit = 0;
            float maxDistanceTowardsEnemies = 0;

            // How far each projectile was from its target when the server removed it.
            List<float> distancesToTarget = [];
            // Has high priority, because the projectile must be found before other subscribers
            // react to its removal.
            bus.Subscribe<RemoveEntityRemoteSignal>(
                signal =>
                {
                    var projectile = SceneObject
                        .FindActiveComponents<ServerProjectileFxBehaviour>()
                        .FirstOrDefault(fx => GetProjectileId(fx) == signal.Entity.Id);
                    // Without a visible projectile nothing is recorded. The minimum count at the
                    // end fails the test if too few were measured.
                    if (projectile == null)
                        return;
                    var target = units.Single(unit => unit.Uid == signal.Entity.TargetUnitId);
                    distancesToTarget.Add(projectile.CurrentPosition.GroundDistance(target.Position));
                },
                highPriority: true
            );

            while (sparring.Status == BattleStatus.Update)
            {
                game.Pair.Wait(1.0 / framesPerSecond);
                foreach (var unit in units)
                {
                    string state = unit.BodyNode.GetComponent<Animator>().State.Name;
                    bool hasMoved = lastPositions[unit] != unit.Position;
                    // Read from the entity, not from the unit's own IsAlive, so the time in which
                    // the unit has not yet reacted to its death counts as standing.
                    bool isAlive = unit.BattleEntity.Health > 0;
                    slidingUnits.Update(unit, hasMoved && state is not ("Walk" or "Jump" or "Push"));
                    unitsWalkingInPlace.Update(unit, !hasMoved && state == "Walk");
                    standingDeadUnits.Update(unit, !isAlive && state is not ("Death" or "Gone"));
                    // Units in a jump are left out on both sides of the comparison, since they
                    // pass over others. The rest must keep 0.9 cells, about 1.29 metres, between
                    // their positions.
                    overlappingUnits.Update(
                        unit,
                        isAlive
                            && !IsLeaping(unit)
                            && units.Any(other =>
                                other != unit
                                && other.IsAlive.Value
                                && !IsLeaping(other)
                                && Vector3.Distance(other.Position, unit.Position) < 0.9f * Cell
                            )
                    );
                    lastPositions[unit] = unit.Position;
                    hasSeenStun |= state == "Stun";
                }

                var numbers = canvas.Object.GetComponentsInChildren<FloatingNumber>(includeInactive: false).ToArray();
                foreach (var number in numbers)
                {
                    var position = number.Object.Rect.AnchoredPosition;
                    // A jump can be measured from the second frame on, when there is an earlier
                    // position. Numbers come from a pool: without the removal on their return, one
                    // that reappears at another unit would be compared with its old place and seem
                    // to leap.
                    if (lastNumberPositions.TryGetValue(number, out var last))
                        maxNumberJump = Math.Max(maxNumberJump, Vector2.Distance(position, last));
                    else
                        number.ReturnToPoolSignal += _ => lastNumberPositions.Remove(number);
                    lastNumberPositions[number] = position;

                    var unit = units.Single(unit => GetPanel(unit) == number.Transform.Parent);
                    // Positive means towards the other side: right for friends, left for enemies.
                    // An enemy's number at x = -12 gives 12 and breaks the limit of 10.
                    float towardsEnemies = unit.Team == TeamAttitude.Friendly ? position.X : -position.X;
                    maxDistanceTowardsEnemies = Math.Max(maxDistanceTowardsEnemies, towardsEnemies);
                    maxDistanceFromUnit = Math.Max(maxDistanceFromUnit, position.Length());
                }
                var areas = Array.ConvertAll(numbers, number => number.GetCoveredArea(canvas));
                // Pairs each area with the ones before it, so three numbers give three pairs and
                // none meets itself. The smaller side measures the overlap: 40 by 3 pixels count
                // as 3.
                foreach (var overlap in areas.SelectMany((one, i) => areas.Take(i).Select(one.Intersect)))
                    maxNumberOverlap = Math.Max(maxNumberOverlap, Math.Min(overlap.Width, overlap.Height));
            }

            // No time can be measured more exactly than to a frame.
            float frame = (float)speed / framesPerSecond;
            float unnoticed = frame + 0.05f;
            float shotSpeed = 20 * Cell;
            Assert.True(hits.Count > 30 && distancesToTarget.Count > 30, "Too few hits were recorded.");
            Assert.True(hasSeenStun, "No unit was seen stunned.");
            Assert.True(hasSeenTrail, "No weapon left a trail.");
            // Looks for an arrival by the same attacker for each hit, not the other way round: a
            // swing without damage is allowed.
            Assert.All(
                hits,
                hit =>
                    Assert.Contains(
                        arrivals,
                        arrival => arrival.Who == hit.Who && Math.Abs(arrival.When - hit.When) <= unnoticed
                    )
            );
            // Allows for one frame of flight. At speed 3 and 60 frames per second that is 28.6 *
            // 0.05 = 1.43 metres, plus 0.858 for the 0.6 cells, so about 2.29 in all.
            Assert.InRange(distancesToTarget.Max(), 0, 0.6f * Cell + shotSpeed * frame);
            Assert.All(
                [slidingUnits, unitsWalkingInPlace, standingDeadUnits],
                fault => Assert.True(fault.Longest.Seconds <= unnoticed, $"{fault.Longest}")
            );
            // There is no tolerance here: a single frame of overlap would replace the default.
            Assert.Equal(default, overlappingUnits.Longest);

            // Numbers move with their units, which may pass each other. But no number may jump away from its unit.
            Assert.InRange(maxNumberOverlap, 0, 15);
            Assert.InRange(maxNumberJump, 0, 10);
            Assert.InRange(maxDistanceFromUnit, 0, 260);
            Assert.InRange(maxDistanceTowardsEnemies, 0, 10);
        });

    [Fact]
    public void The_camera_keeps_all_units_in_view_and_stays_still_while_aiming() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.StartBattle("camp_2_5").PlaceHeroes().StartRound();
            var camera = Camera.Main;
            // Waits for the fight and then for the end of the camera's own animation, or the
            // starting position would be taken in the middle of a movement.
            game.WaitUntil(() => PlacementActions.Battle.Status.Value == BattleStatus.Update, "the fight")
                .WaitUntil(() => !PlacementActions.GetService<CameraDirector>().InAnimation, "the camera");
            var home = camera.Transform.Position;
            // Looks 20 times at intervals of 0.2 seconds, so for 4 seconds. Viewport positions run
            // from 0 to 1 across the picture; a tenth at the top and at the bottom must stay free.
            for (int i = 0; i < 20; i++)
            {
                game.Pair.Wait(0.2);
                foreach (
                    var unit in PlacementActions.Battle.UnitsInBattle.Units.Values.Where(unit => unit.IsAlive.Value)
                )
                {
                    var place = camera.WorldToViewport(unit.Position);
                    Assert.True(place is { X: > 0 and < 1, Y: > 0.1f and < 0.9f }, $"{unit.Uid} is at {place}.");
                }
            }
            // Measured along the line of sight, so a sideways movement does not count as an
            // approach. A negative value means that the camera has moved back.
            Assert.True(GetApproach(home) > 1, "The camera did not move closer to the units.");

            PlayerInput.MovePointer(Driver.GetScreenPoint("icon_spell_bomb_01"));
            PlayerInput.PressPointer();
            var held = camera.Transform.Position;
            game.Pair.Wait(1);
            Assert.Equal(held, camera.Transform.Position);

            PlayerInput.ReleasePointer(); // after a mere tap on the card, the camera shows the whole field
            game.Pair.Wait(0.5);
            Assert.True(GetApproach(held) < -1, "The camera did not move back.");

            // The metres by which the camera has moved forwards.
            float GetApproach(Vector3 start) =>
                Vector3.Dot(camera.Transform.Position - start, camera.Transform.Forward);
        });

    [Theory, InlineData(BattleStatus.Update, false), InlineData(BattleStatus.UpdateEnd, true)]
    public void After_a_reconnect_dead_units_have_no_bars_and_the_fight_continues(
        BattleStatus phase,
        bool isBattleSocket
    ) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            int player = game.GetService<Player>().ID;
            var server = game.Pair.Server;
            server.Game.RunTurn(player, turn => turn.MakeHeroesUnbeatable());
            // The last condition is read on the server: the phase and a dead unit must coincide,
            // so that the connection is cut when somebody has already fallen.
            game.WaitForIdle()
                .StartBattle("camp_3_8")
                .PlaceHeroes()
                .StartRound()
                .WaitUntil(
                    () =>
                        server.Game.RunTurn(
                            player,
                            turn =>
                                turn.Server.Battles.FindCurrentBattle(player)
                                    .Execute(
                                        player,
                                        (battle, _) =>
                                            battle.Status == phase && battle.Grid.Units.Exists(who => !who.IsAlive)
                                    )
                        ),
                    "the first to fall"
                );

            // Counts from the end of the list: the last connection is closed in one case, the one
            // before it in the other.
            server.Connections[isBattleSocket ? ^1 : ^2].Close();
            game.WaitForIdle();
            PlayerInput.PressKey(Key.Escape);
            // First the old pool must vanish, then exactly one must appear. The second condition
            // alone could be met at once by the battle from before the cut.
            game.WaitUntil(() => SceneObject.FindActiveComponents<DummyPool>() is [], "the restart")
                .WaitUntil(
                    () =>
                        SceneObject.FindActiveComponents<DummyPool>() is [_]
                        && PlacementActions.Battle.UnitsInBattle.Units.Count > 0,
                    "the battle"
                )
                .Pair.Step(5);

            var fallen = PlacementActions.Battle.UnitsInBattle.Units.Values.Where(unit => !unit.IsAlive.Value).ToList();
            if (phase == BattleStatus.Update)
                Assert.NotEmpty(fallen); // in the other phases, the rest of the round is skipped
            game.Pair.Wait(1); // the bars of a unit that has just died still fade
            Assert.DoesNotContain(fallen, unit => GetPanel(unit).Object.ActiveSelf);

            // The next round can be played as usual.
            game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the next round")
                .WaitForPlacement()
                .ExpectVisible("Round 2/3");
            Assert.All(PlacementActions.Battle.UnitsInBattle.Units.Values, unit => Assert.True(unit.IsAlive.Value));
            // Moves a hero who already stands on the field to the first cell that accepts him. The
            // position is then read from the battle's entities, not from the ghost, to see that
            // the move has reached the battle.
            var hero = PlacementActions.Ghosts.Ghosts.First(ghost => ghost.IsGhostOnField);
            var free = WorldGrid
                .AllCells(PlacementActions.Grid.GridSize)
                .First(PlacementActions.Ghosts.CheckCellToSpawn);
            game.PlaceHero(hero, free);
            Assert.Equal(
                new(free.X, free.Y),
                PlacementActions.Battle.AllEntities.Single(entity => entity.Id == hero.UnitId).Position
            );
            game.ReturnToTown();
        });

    /// <summary>
    /// The unit's floating numbers are children of this panel, which is how the first test finds
    /// the unit of a number.
    /// </summary>
    static RectTransform GetPanel(IBattleUnit unit) => unit.RootObject.Container.Resolve<IBattleUnitUIPresenter>().Rect;

    /// <summary>Whether the unit jumps over the heads of others.</summary>
    static bool IsLeaping(IBattleUnit unit) => unit.BodyNode.GetComponent<Animator>().IsInState("Jump");

    /// <summary>
    /// The id is registered in the container of the parent object. Without a container the result
    /// is null, so the projectile is not taken for the removed entity.
    /// </summary>
    static string GetProjectileId(ServerProjectileFxBehaviour fx) =>
        fx.Transform.Parent.Object.Container?.Resolve<string>("Uid");

    [Fact]
    public void A_fight_is_photographed_from_its_first_step_to_the_cheers() =>
        PlaySession.Late.Run(game =>
        {
            var sparring = new SampleBattle(game.Pair).StartFight();
            for (int picture = 1; sparring.Status == BattleStatus.Update; picture++)
            {
                game.Pair.Step(110);
                // CreateDirectory also returns a folder that already exists, so it can be called
                // for each picture. The callback plays a frame for the capture, in addition to the
                // 110 steps between pictures.
                game.Pair.ScreenCapture.SaveScreenshot(
                    Path.Combine(
                        Directory.CreateDirectory(Path.Combine(game.PictureFolder, "fight")).FullName,
                        $"{picture}.png"
                    ),
                    () => game.Pair.Step()
                );
            }
            // Chosen after the fight, so that the wait does not include units that fell on the way
            // and cannot cheer.
            var winners = sparring.Units.Where(unit => unit.IsAlive.Value).ToArray();
            game.Pair.WaitUntil(
                () => winners.All(unit => unit.BodyNode.GetComponent<Animator>().IsInState("Victory")),
                "the cheers"
            );
        });
}
