namespace Korvo.Tests.Battle;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Presentation;
using Korvo.Tests.Presentation;

/// <summary>
/// Effects without a battle. The caster stands at 0, his targets a, b and c at 3, 6 and 9 metres, and a frame lasts a
/// tenth of a second.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class EffectTests : PointerFixture
{
    readonly BattleMessenger _battle = new();
    readonly AllUnitsWorldPoints _points;
    readonly Transform _root;
    readonly Dictionary<string, SceneObject> _bodies = [];

    public EffectTests()
    {
        _points = new(_battle);
        _root = new SceneObject("FxRoot").Transform;
        _services.BindInstance(_points);
        _services.BindInstance(_root, "FxRootTransform");
        _services.BindInstance(new UnitsInBattle(_battle, new()));
        foreach (var (i, name) in new[] { "caster", "a", "b", "c" }.Index())
        {
            var body = new SceneObject(name);
            _bodies[name] = body;
            body.Transform.Position = new(i * 3, 0, 0);
            var chest = new SceneObject("chest", body.Transform).Transform;
            chest.LocalPosition = Vector3.UnitY;
            var points = AddComponent<BattleParentModelData>(
                body,
                (
                    "BindPoints",
                    new List<BindPointData>
                    {
                        new() { PointName = BindPointNames.Attack, TransformPoint = chest },
                    }
                )
            );
            _battle.RaiseEvent(new NewBattleUnitVisualSignal(name, points));
        }
    }

    /// <summary>Creates an effect. The fields are pairs of name and value, as a template sets them.</summary>
    T CreateEffect<T>(params (string, object)[] fields)
        where T : BaseFxBehaviour, new()
    {
        var fx = AddComponent<T>(new(typeof(T).Name, _root), fields);
        fx.OnFinished += () => _signals.Add("back");
        return fx;
    }

    /// <summary>Sets a field that contains parts of the effect, as a template does.</summary>
    static void SetField(BaseFxBehaviour fx, string name, object value) =>
        new Setting(AuthoredMembers.GetForType(fx.GetType()).FindMember(name), value).Apply(fx, []);

    FxInputData CreateInput(params string[] targets) =>
        new()
        {
            CasterUid = "caster",
            TargetUids = [.. targets],
            DestinationPositions = [new(0, 0, 5)],
            StageListeners = [(_, stage) => _signals.Add($"{stage}")],
            ImpactListener = (_, _, _) => _signals.Add("hit"),
        };

    static void Start(BaseFxBehaviour fx, FxInputData input)
    {
        fx.Init(instanceId: 1, input);
        fx.StartFx();
    }

    void Wait(float seconds) => _fixture.Step((int)MathF.Round(seconds * 10), 0.1);

    Transform GetAttackPoint(string body) => _bodies[body].FindDescendant("chest").Transform;

    static SceneObject CreatePart(BaseFxBehaviour fx, string name) => new(name, fx.Transform);

    [Fact]
    public void An_effect_runs_through_its_stages_and_returns_to_its_pool_once()
    {
        (float Spawn, float Destroy, Action<BaseFxBehaviour> Act, string Expected)[] cases =
        [
            (0, 0, fx => Wait(1.2f), "Create Spawn Active Finished back"),
            (0.3f, 0.3f, fx => Wait(1.6f), "Create Spawn Active Destroing Finished back"),
            (0.3f, 0.3f, fx => fx.StopGently(), "Create Spawn"), // the effect cannot stop gently before it has appeared
            (
                0,
                0.3f,
                fx =>
                {
                    fx.StopGently();
                    fx.StopGently();
                    Wait(0.5f);
                },
                "Create Spawn Active Destroing Finished back"
            ),
            (
                0,
                0.3f,
                fx =>
                {
                    fx.ForceStop();
                    fx.ForceStop();
                    Wait(2);
                },
                "Create Spawn Active Finished back"
            ),
        ];
        foreach (var (spawn, destroy, act, expected) in cases)
        {
            var fx = CreateEffect<BaseFxBehaviour>(("lifetime", 1f), ("spawnTime", spawn), ("destroyTime", destroy));
            Start(fx, CreateInput("a"));
            act(fx);
            Assert.Equal(expected, TakeSignals());

            fx.ForceStop();
            TakeSignals();
            fx.Init(instanceId: 1, new()); // subscribers of the first use must not get events of the second
            Assert.Equal("", TakeSignals());
            fx.ForceStop();
            TakeSignals();
        }
    }

    [Fact]
    public void Particles_left_on_a_body_return_before_the_body_is_destroyed()
    {
        var fx = CreateEffect<BaseFxBehaviour>(
            ("lifetimeType", FxLifetimeType.ControlledByBehaviour),
            ("destroyTime", 0.2f)
        );
        var ashes = new FinishParticleData
        {
            TargetType = FxTargetType.Target,
            PlacementType = FxPlacementType.Local,
            BoneName = BindPointNames.Attack,
            ControlledObject = CreatePart(fx, "ashes"),
        };
        SetField(fx, "finishParticles", new List<FinishParticleData> { ashes });

        // The effect must still work on the second body, after the first one has been destroyed.
        foreach (string body in new[] { "a", "b" })
        {
            Start(fx, CreateInput(body));
            Assert.False(ashes.ControlledObject.ActiveSelf);

            fx.StopGently();
            Assert.True(ashes.ControlledObject.ActiveSelf);
            Assert.Equal(GetAttackPoint(body), ashes.ControlledObject.Transform.Parent);

            Wait(0.3f);
            Assert.Equal(fx.Transform, ashes.ControlledObject.Transform.Parent);
            _bodies[body].Destroy();
            Wait(0.1f);
        }
    }

    const float FlightSpeed = 10; // metres per second
    const float DefaultHitRadius = 0.1f;

    ProjectileFxBehaviour CreateProjectile(out Transform bullet)
    {
        var fx = CreateEffect<ProjectileFxBehaviour>(
            ("lifetimeType", FxLifetimeType.ControlledByBehaviour),
            ("flightSpeed", FlightSpeed),
            ("calculationAccuracy", 2) // steps in each frame
        );
        bullet = CreatePart(fx, "bullet").Transform;
        SetField(fx, "projectile", bullet);
        return fx;
    }

    [Fact]
    public void A_projectile_follows_its_target_and_hits_it_once()
    {
        var fx = CreateProjectile(out var bullet);
        Start(fx, CreateInput("a"));
        Wait(0.2f);
        Assert.Equal(FlightSpeed * 0.2f, bullet.Position.Length(), 0.01f);

        _bodies["a"].Transform.Position = new(0, 0, 4);
        Wait(0.5f);
        Assert.Equal("Create Spawn Active Destroing hit Finished back", TakeSignals());
        Assert.InRange(Vector3.Distance(GetAttackPoint("a").Position, bullet.Position), 0, DefaultHitRadius + 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // The projectile comes from the pool, and has already hit somebody else.
    public void A_projectile_that_is_stopped_by_force_still_reports_its_hit(bool isReused)
    {
        var fx = CreateProjectile(out _);
        if (isReused)
        {
            Start(fx, CreateInput("a"));
            Wait(1);
            TakeSignals();
        }

        Start(fx, CreateInput("b"));
        fx.ForceStop();
        Assert.Equal("Create Spawn Active hit Finished back", TakeSignals());
    }

    /// <summary>Shoots a projectile that the server controls.</summary>
    /// <param name="target">Empty if it flies to a place instead.</param>
    /// <param name="metres">The distance of this place.</param>
    ServerProjectileFxBehaviour ShootFromServer(string target, bool ignoresEnd = false, float metres = 30)
    {
        var fx = CreateEffect<ServerProjectileFxBehaviour>(
            ("lifetimeType", FxLifetimeType.ControlledByBehaviour),
            ("isIgnoreFinishOnServer", ignoresEnd)
        );
        SetField(fx, "projectile", CreatePart(fx, "bolt").Transform);
        var input = CreateInput(target);
        input.DestinationPositions = [new(metres, 0, 0)];
        Start(fx, input);
        return fx;
    }

    [Fact]
    public void A_projectile_of_the_server_starts_with_the_servers_first_step()
    {
        var fx = ShootFromServer(target: "a");
        Wait(0.3f);
        Assert.Equal(0, fx.CurrentPosition.X);

        fx.SetFlightSpeed(5);
        fx.SetDistance(1);
        Wait(0.1f);
        Assert.Equal(5 * 0.1f, fx.CurrentPosition.X, 0.1f);
    }

    [Fact]
    public void A_projectile_that_starts_next_to_its_target_does_not_wait_for_the_server()
    {
        ShootFromServer(target: "", metres: 0.4f);
        Wait(0.1f);
        Assert.Equal("Create Spawn Active Destroing hit Finished back", TakeSignals());
    }

    [Theory]
    [InlineData("a", 2)] // It continues to its target.
    [InlineData("", 1)] // Without a target, it waits for the server's next step.
    public void A_projectile_without_a_target_only_flies_as_far_as_the_server_says(string target, float flownDistance)
    {
        var fx = ShootFromServer(target);
        Wait(0.3f);
        Assert.Equal(0, fx.CurrentPosition.X); // The server has not said anything yet.

        fx.SetFlightSpeed(5);
        fx.SetDistance(1);
        Wait(0.4f); // enough for two metres
        Assert.Equal(flownDistance, fx.CurrentPosition.X, 0.1f);
    }

    [Theory]
    [InlineData("a", 0.4f)]
    [InlineData("", 0.4f)] // It flies to a place.
    [InlineData("a", 0)] // It ends before it has flown.
    [InlineData("", 0)]
    public void A_projectile_hits_once_even_if_the_server_reports_its_end_twice(string target, float flightTime)
    {
        var fx = ShootFromServer(target);
        fx.SetFlightSpeed(5);
        fx.SetDistance(1);
        Wait(flightTime);

        fx.MoveToEnd();
        fx.MoveToEnd();
        Assert.Equal("Create Spawn Active Destroing hit Finished back", TakeSignals());
    }

    [Fact]
    public void A_projectile_can_be_set_to_fly_on_after_its_end_on_the_server()
    {
        var fx = ShootFromServer(target: "a", ignoresEnd: true);
        Wait(0.3f);
        Assert.Equal(0, fx.CurrentPosition.X); // Like any other, it waits for the server's first step.

        fx.SetFlightSpeed(5);
        fx.SetDistance(1);
        Wait(0.4f);
        Assert.Equal(5 * 0.4f, fx.CurrentPosition.X, 0.1f);

        fx.MoveToEnd(); // Would end any other projectile at once.
        fx.MoveToEnd();
        Assert.Equal("Create Spawn Active", TakeSignals());

        Wait(1); // enough for the 3 metres to its target
        Assert.Equal("Destroing hit Finished back", TakeSignals());
    }

    [Fact]
    public void A_hook_stretches_its_rope_and_hits_only_once()
    {
        const float hookHeight = 1.24f;
        const float unstretchedLength = 1.5f;
        const float stretchPerMetre = 0.2f;
        var fx = CreateEffect<HookFxBehaviour>(
            ("lifetimeType", FxLifetimeType.ControlledByBehaviour),
            ("boneName", BindPointNames.Attack),
            ("destroyTime", 0.3f)
        );
        var hook = CreatePart(fx, "hook").Transform;
        var rope = CreatePart(fx, "rope").Transform;
        SetField(fx, "projectile", hook);
        SetField(fx, "ropeTransform", rope);
        Start(fx, CreateInput("b"));
        Assert.Equal(0, rope.LocalScale.Z);

        fx.SetFlightSpeed(20);
        fx.SetDistance(10);
        Wait(0.2f);
        Assert.Equal(hookHeight, hook.Position.Y, 0.001f);
        float ropeLength = Vector3.Distance(hook.Position, GetAttackPoint("caster").Position);
        Assert.Equal((ropeLength - unstretchedLength) * stretchPerMetre, rope.LocalScale.Z, 0.001f);

        TakeSignals();
        fx.MoveToEnd();
        Assert.Equal("Finished", TakeSignals()); // the hook holds its target while it pulls him
        fx.MoveToEnd();
        Wait(0.2f);
        Assert.Equal("Destroing hit Destroing", TakeSignals());
        fx.MoveToEnd();
        Wait(0.4f);
        Assert.Equal("Finished back", TakeSignals());
    }

    /// <summary>The targets stand at 3, 6 and 9 metres. A segment without a target stays where it was, at 20.</summary>
    [Theory]
    [InlineData("", 3, "3 6 9")]
    [InlineData("b", 3, "3 9 20")]
    [InlineData("", 2, "3 6")] // There are more targets than segments.
    public void Chain_lightning_leads_from_one_existing_target_to_the_next(
        string missingTarget,
        int segments,
        string positions
    )
    {
        var fx = CreateEffect<ChainLighningFxBehaviour>(
            ("lifetimeType", FxLifetimeType.ControlledByBehaviour),
            ("destroyTime", 0.2f)
        );
        List<Transform> parts = [.. Enumerable.Range(0, segments).Select(i => CreatePart(fx, $"{i}").Transform)];
        SetField(fx, "projectiles", parts);
        if (missingTarget != "")
            _bodies[missingTarget].Destroy();
        _fixture.Step();

        parts[^1].Position = new(20, 0, 0); // as if left there by an earlier use
        Start(fx, CreateInput("a", "b", "c"));
        Wait(0.1f);
        Assert.Equal(positions, string.Join(' ', parts.Select(part => MathF.Round(part.Position.X))));

        // The effect ends with its last segment, and goes back to its pool.
        Wait(0.3f);
        Assert.Equal("Create Spawn Active Destroing Finished back", TakeSignals());
    }
}
