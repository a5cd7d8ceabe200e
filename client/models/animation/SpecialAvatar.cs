namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The build of a person: where the joints of the one skeleton lie on him. It travels with his head,
/// so that he stays as tall and as broad whatever armour brings the skeleton.
/// </summary>
public sealed class SpecialAvatar : Component
{
    [Authored]
    List<Joint> _specialAvatar = [];

    /// <summary>
    /// To be called before the animator gets its controller, which takes the joints as it finds them for their rest.
    /// </summary>
    public static void ApplyTo(SceneObject figure)
    {
        foreach (var joint in figure.GetDownFirst<SpecialAvatar>(inactive: false)?._specialAvatar ?? [])
            if (figure.FindBelow(joint.Bone)?.Transform is { } bone)
            {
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
