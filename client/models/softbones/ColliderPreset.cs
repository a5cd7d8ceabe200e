namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>The colliders of a skeleton, which keep cloaks and hair outside the body.</summary>
public sealed class ColliderPreset
{
    [Authored]
    public List<BoneColliderSettings> boneSettings = [];
}

public enum ColliderType
{
    Box,
    Capsule,
    Sphere,
}

/// <summary>A collider, with its position relative to the bone.</summary>
public sealed class BoneColliderSettings
{
    [Authored]
    public string boneName;

    [Authored]
    public ColliderType colliderType;

    [Authored]
    public Vector3 center;
    public Vector3 size;

    [Authored]
    public float radius;

    [Authored]
    public float height;

    /// <summary>The axis of a capsule: 0 for X, 1 for Y, 2 for Z.</summary>
    [Authored]
    public int direction;
    public bool includeInSoftBone = true;

    public bool Describes(Collider collider) =>
        colliderType switch
        {
            ColliderType.Box => collider is BoxCollider,
            ColliderType.Capsule => collider is CapsuleCollider,
            _ => collider is SphereCollider,
        };

    /// <summary>
    /// Adds a collider of this type to an object. It does not block taps. <see cref="ApplySize"/> sets its size, and the
    /// position of the object is its centre.
    /// </summary>
    public Collider AddTo(SceneObject holder)
    {
        Collider collider = colliderType switch
        {
            ColliderType.Box => holder.AddComponent<BoxCollider>(),
            ColliderType.Capsule => holder.AddComponent<CapsuleCollider>(),
            _ => holder.AddComponent<SphereCollider>(),
        };
        collider.StopsRays = false;
        return collider;
    }

    /// <summary>Sets the size of a collider, but not its centre.</summary>
    public void ApplySize(Collider collider)
    {
        switch (collider)
        {
            case BoxCollider box:
                box.Size = size;
                break;
            case CapsuleCollider capsule:
                capsule.Radius = radius;
                capsule.Height = height;
                capsule.Direction = direction;
                break;
            case SphereCollider sphere:
                sphere.Radius = radius;
                break;
        }
    }
}
