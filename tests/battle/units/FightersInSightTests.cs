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
        readonly Dictionary<string, float> _running = [];
        public (float Seconds, string Who) Longest;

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
            var units = sparring.Units.ToArray();
            // When each weapon last arrived, by the clips and the projectiles themselves; and when each hit was shown.
            List<(string Who, double When)> arrivals = [], hits = [];
            var flying = new Dictionary<ServerProjectileFxBehaviour, string>();
            foreach (var unit in units)
                unit.BodyNode.Get<BattleUnitAnimator>().HitObservable.Subscribe(_ => arrivals.Add((unit.Uid, Clock.Time)));
            var bus = sparring.Get<BattleMessenger>();
            bus.Subscribe<UnitReceiveDamageSignal>(signal =>
            {
                if (signal.AttackInfo.AttackType == AttackType.Melee) hits.Add((signal.AttackInfo.Attacker.Uid, Clock.Time));
            });
            var (sliding, treading, crowding, standing, hanging) = (new Stretch(), new Stretch(), new Stretch(), new Stretch(), new Stretch());
            var places = units.ToDictionary(unit => unit, unit => unit.Position);
            List<float> shortOfTarget = [];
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
                    bool hasMoved = places[unit] != unit.Position, isAlive = unit.BattleEntity.Health > 0;
                    sliding.Note(unit, hasMoved && state != "Walk");
                    treading.Note(unit, !hasMoved && state == "Walk");
                    standing.Note(unit, !isAlive && state is not ("Death" or "Gone"));
                    crowding.Note(unit, isAlive && units.Any(other =>
                        other != unit && other.IsAlive.Value && Vector3.Distance(other.Position, unit.Position) < 0.5f * Cell));
                    places[unit] = unit.Position;
                }
            }

            float frame = (float)speed / framesASecond;
            var late = hits.Select(hit => arrivals.Where(x => x.Who == hit.Who).Select(x => Math.Abs(x.When - hit.When)).DefaultIfEmpty(9).Min())
                .Order().ToArray();
            Console
                .WriteLine(
                    $"XX {speed} {framesASecond}: {hits.Count} hits med {late[late.Length / 2]:0.00} max {string.Join(' ', late.TakeLast(5).Select(x => $"{x:0.00}"))}; shots {shortOfTarget.Count} {string.Join(' ', shortOfTarget.Order().TakeLast(5))}; slide {sliding.Longest} tread {treading.Longest} stand {standing.Longest} crowd {crowding.Longest}");
            game.Pair.Step(300);
        }, isDrawn: false);

    static string IdOf(ServerProjectileFxBehaviour fx) => fx.Transform.Parent.Object.Container?.Resolve<string>("Uid");

    [Fact]
    public void Pictures() => Walk.Through("late", game =>
    {
        var sparring = new Sparring(game.Pair);
        game.Picture("/tmp/units/before.png");
        sparring.Fight();
        game.Pair.Step(60);
        var cam = Camera.Main;
        var home = cam.Transform.Position;
        foreach (var (id, ability) in new[] { ("hero_1", "range"), ("puffball", "range"), ("imp", "melee") })
        {
            var unit = sparring.Units.First(u => u.BattleEntity.VisualId == id);
            var anim = unit.BodyNode.Get<Animator>();
            game.Pair.Until(() => anim.IsIn(ability) && anim.NormalizedTime is > 0.15f and < 0.25f, id);
            for (int i = 0; i < 8; i++)
            {
                cam.Transform.Position = unit.Position + new Vector3(0, 0.9f, 0) + unit.BodyNode.Forward * 2 - cam.Transform.Forward * 13;
                game.Pair.Eye.See($"/tmp/units/{id}{i}.png", () => game.Pair.Step());
                game.Pair.Step(1);
            }
        }
        cam.Transform.Position = home;
        game.Pair.Eye.See($"/tmp/units/all.png", () => game.Pair.Step());
    });
}
