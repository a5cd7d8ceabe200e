namespace Korvo.Tests.Models;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Controllers;

[Collection(nameof(SingleClientCollection))]
public sealed class SoftBoneTests : IDisposable
{
    readonly Game _game = new();
    readonly SceneObject _body;
    readonly SceneObject _hips;
    readonly SceneObject _head;
    readonly SoftBone _cloak;

    public SoftBoneTests()
    {
        _body = new("Body");
        _hips = new("Hips", _body.Transform);
        _head = new("Head", _hips.Transform);
        _cloak = new SceneObject("Cloak", _hips.Transform).AddComponent<SoftBone>();
    }

    public void Dispose() => _game.Dispose();

    static ColliderPreset CreatePreset(ColliderType type, params string[] bones) =>
        new()
        {
            boneSettings =
            [
                .. bones.Select(bone => new BoneColliderSettings
                {
                    boneName = bone,
                    colliderType = type,
                    radius = 1,
                    height = 4,
                    size = new(2),
                }),
            ],
        };

    void RunFrames()
    {
        for (int i = 0; i < 4; i++)
            _game.Step(TimeSpan.FromSeconds(0.02));
    }

    /// <summary>The colliders that the cloak uses some frames later.</summary>
    string WaitAndDescribeColliders()
    {
        RunFrames();
        return string.Join(
            ", ",
            _cloak.ExtraColliders.Select(collider => $"{collider.Name} {collider.GetType().Name}")
        );
    }

    /// <summary>
    /// The colliders end at a distance of 1, but the capsule lies along x and ends at 2 there. The point has a radius of
    /// 0.1.
    /// </summary>
    [Theory]
    [InlineData(ColliderType.Box, 0.9f, 0.2f, 1.1f, 0.2f)]
    [InlineData(ColliderType.Sphere, 0, -0.5f, 0, -1.1f)]
    [InlineData(ColliderType.Capsule, 0.8f, 0.5f, 0.8f, 1.1f)]
    [InlineData(ColliderType.Capsule, 1.5f, 0, 2.1f, 0)]
    [InlineData(ColliderType.Capsule, 0, 1.2f, 0, 1.2f)] // This point is already outside.
    public void Colliders_push_a_point_out_by_the_shortest_way(
        ColliderType type,
        float x,
        float y,
        float outX,
        float outY
    )
    {
        const float Z = 5; // Not at the origin, so that the place of the bone counts.
        _hips.Transform.Position = new(0, 0, Z);
        var collider = _body
            .AddComponent<ColliderApplier>()
            .CreateColliderFromPreset(_hips.Transform, CreatePreset(type, "Hips").boneSettings[0]);
        Assert.InRange(Vector3.Distance(new(outX, outY, Z), collider.PushOut(new(x, y, Z), 0.1f)), 0, 0.001f);
    }

    [Fact]
    public void A_bone_swings_past_its_pose_before_it_comes_to_rest()
    {
        _hips.Transform.Position = new(12.3f, 1.3f, -7.7f); // Any place must do.
        var bone = new SceneObject("Bone", _cloak.Transform).Transform;
        var end = new SceneObject("End", bone).Transform;
        end.LocalPosition = new(0, -0.3f, 0);
        _cloak.Roots.Add(bone);
        _game.Step(TimeSpan.FromSeconds(0.02));

        // The end stays behind at first, then swings too far, and stops.
        _hips.Transform.Position += new Vector3(0.1f, 0, 0);
        var offsets = new List<float>();
        for (int i = 0; i < 150; i++)
        {
            _game.Step(TimeSpan.FromSeconds(0.02));
            offsets.Add(end.Position.X - bone.Position.X);
        }
        Assert.InRange(offsets[0], -0.1f, -0.08f);
        Assert.InRange(offsets.Max(), 0.01f, 0.05f);
        Assert.Equal(0, offsets[^1], 0.001f);
    }

    [Fact]
    public void A_collector_follows_the_preset_of_its_body_and_keeps_other_colliders()
    {
        _cloak.ExtraColliders.Add(new SceneObject("Wall").AddComponent<BoxCollider>());
        var collector = _cloak.Object.AddComponent<SoftBoneColliderCollector>();
        RunFrames(); // The collector already searches, but the body is set up later.
        var setup = _body.AddComponent<ColliderSetup>();
        Assert.Equal("Wall BoxCollider", WaitAndDescribeColliders());

        // The body has no tail.
        setup.colliderPreset = CreatePreset(ColliderType.Box, "Hips", "Tail", "Head");
        setup.ApplyColliders();
        Assert.Equal("Wall BoxCollider, Hips BoxCollider, Head BoxCollider", WaitAndDescribeColliders());

        // The head still has a collider, but this cloak does not use it.
        setup.colliderPreset = CreatePreset(ColliderType.Sphere, "Hips", "Head");
        collector.excludeBones = ["Head"];
        setup.ApplyColliders();
        Assert.Equal("Wall BoxCollider, Hips SphereCollider", WaitAndDescribeColliders());
        Assert.Single(_head.GetComponentsInChildren<Collider>());
    }

    [Fact]
    public void An_applier_creates_colliders_only_for_the_included_bones()
    {
        var applier = _body.AddComponent<ColliderApplier>();
        applier.colliderPreset = CreatePreset(ColliderType.Capsule, "Hips", "Head", "Tail");
        applier.includedBones = ["Head", "Tail"]; // The body has no tail.
        Assert.Equal("SoftBoneCollider_Head CapsuleCollider", WaitAndDescribeColliders());
    }
}
