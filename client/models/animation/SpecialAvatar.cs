namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The proportions of a character: the positions and sizes of the joints in the common skeleton. It is part of the
/// head, so the character stays the same size in any armour.
/// </summary>
public sealed class SpecialAvatar : Component
{
    [Authored]
    List<Joint> _specialAvatar = [];

    /// <summary>
    /// Applies the proportions to the skeleton. Must be called before the animator gets its controller, because the
    /// animator then stores the joints as their default pose.
    /// </summary>
    public static void ApplyTo(SceneObject figure)
    {
        var joints = figure.GetComponentInChildren<SpecialAvatar>(includeInactive: false)?._specialAvatar ?? [];
        foreach (var joint in joints)
        {
            var bone = figure.FindDescendant(joint.Bone)?.Transform;
            if (bone == null)
                continue;
            bone.LocalPosition = joint.At;
            bone.LocalScale = new(joint.Scale);
        }
    }

    public sealed class Joint
    {
        [Authored]
        public string Bone;

        [Authored]
        public Vector3 At;

        [Authored]
        public float Scale = 1;
    }
}
