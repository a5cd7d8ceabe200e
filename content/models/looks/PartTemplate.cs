namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using System.Xml.Linq;
using Korvo.Engine;

/// <summary>
/// Writes the template of a part: its model, and the components that define where the part is attached, how the figure
/// moves and what swings.
/// </summary>
static class PartTemplate
{
    /// <summary>
    /// The name of the animator for people without a weapon. On a hero's head, it precedes the name of the weapon's
    /// animator.
    /// </summary>
    public const string BareHands = "Default";

    public static string Write(LookPart part, PartMesh mesh, Fabric fabric)
    {
        var model = new XElement(mesh.Model.Name);
        var root = part.Slot == Slot.Armor ? Body(model, fabric) : Worn(model, mesh, part.Slot);
        if (mesh.Strands.Count > 0)
            model.Add(Add("SoftBone", ("roots", string.Join(' ', mesh.Strands))), Add("SoftBoneColliderCollector"));
        if (mesh.Model.Meshes[0].FindMorphIndex(FigureKit.Vigour) == 0)
            model.Add(Add("EffectBlendShapeByHealth", ("skinnedMeshRenderers", "Mesh")));
        if (mesh.Model.Meshes[0].FindMorphIndex(FigureKit.Drawn) == 0)
            model.Add(Add("BowsTension", ("pointName", Skeleton.BowString), ("bowMesh", "Mesh")));
        if (part.Slot == Slot.Shield)
            model.Add(Add("ModelAudioData", ("audioSoundType", "Wood")));
        if (part.IsSwung)
            model.Add(Trail(mesh.Model.Meshes[0]));
        if (part.Moves != null)
            root.Add(Add("ChildWeaponData", ("animatorName", part.Moves)));
        if (part.IsPerson)
            root.Add(Person(part.Look));
        return root.ToString();
    }

    static XElement Body(XElement model, Fabric fabric)
    {
        var colliders = Skeleton.Colliders.Select(x =>
            Item(
                ("boneName", x.Bone),
                ("colliderType", "Capsule"),
                ("direction", 1),
                ("center", Text(x.Centre)),
                ("radius", x.Radius),
                ("height", x.Height)
            )
        );
        model.Add(Add("ColliderSetup").With(Set("colliderPreset", Set("boneSettings", colliders))));
        var points = Skeleton.PointNames.Select(name => Item(("PointName", name), ("TransformPoint", name)));
        string sound = fabric switch
        {
            Fabric.Heavy => "Armor",
            Fabric.Chain => "Chain",
            _ => "Flesh",
        };
        return Element("Object", ("at", "0 0 0"))
            .With(
                Add("ParentModelData").With(Set("BindPoints", points)),
                Add("ModelAudioData", ("audioSoundType", sound)),
                model
            );
    }

    static XElement Worn(XElement model, PartMesh mesh, Slot slot) =>
        model.With(
            mesh.HangsOn is { } bone
                ? Add("ChildModelData", ("bindPoint", Skeleton.PointOf(bone, slot)))
                : Add(
                    "SkinnedMeshRetarget",
                    ("bindPoint", Skeleton.Root),
                    ("bones", string.Join(' ', mesh.Model.Meshes[0].Bones))
                )
        );

    /// <summary>Creates the trail that a blade leaves in the air. The clips of attacks start it.</summary>
    static XElement Trail(Mesh mesh)
    {
        var tip = mesh.Vertices.MaxBy(vertex => vertex.Position.LengthSquared()).Position;
        return Element("Each", ("part", PartMesh.Grip))
            .With(
                Element(
                        "ParticleSystem",
                        ("name", "swing"),
                        ("at", Text(tip)),
                        ("speed", "0 0 0"),
                        ("rate", 60),
                        ("life", 0.2f),
                        ("duration", 0.3f),
                        ("startSize", 0.09f),
                        ("endSize", 0.02f),
                        ("color", "#FFF2C8"),
                        ("loops", "no"),
                        ("playsAtStart", "no"),
                        ("castsShadows", "no")
                    )
                    .With(Add("Ribbon", ("edge", Text(tip * -0.6f)), ("color", "#FFF8E4"), ("castsShadows", "no")))
            );
    }

    static IEnumerable<XElement> Person(Look look)
    {
        var joints = Skeleton.Nodes(look.Build).Except(Skeleton.Nodes(new()));
        yield return Add("SpecialAvatar")
            .With(
                Set(
                    "specialAvatar",
                    joints.Select(x => Item(("Bone", x.Name), ("At", Text(x.Position)), ("Scale", x.Scale)))
                )
            );
        if (look.Moves != null)
            yield return Add("SpecialAnimatorController", ("specialAnimatorControllerName", look.Moves));
        else if (LookPart.Of(look).TrueForAll(part => part.Moves == null))
            yield return Add("ChildWeaponData", ("animatorName", BareHands));
    }

    static string Text(Vector3 v) => FormattableString.Invariant($"{v.X} {v.Y} {v.Z}");

    static XElement Element(string name, params (string Name, object Value)[] values) =>
        new(name, values.Select(x => new XAttribute(x.Name, x.Value)));

    static XElement Add(string component, params (string, object)[] values) =>
        Element("Add", [("is", component), .. values]);

    static XElement Item(params (string, object)[] values) => Element("Item", values);

    static XElement Set(string field, object content) => Element("Set", ("field", field)).With(content);

    static XElement With(this XElement element, params object[] content)
    {
        element.Add(content);
        return element;
    }
}
