/*
 * Builds an XML tree and returns it as text. CreateXml names an element after the model, then
 * either CreateBody wraps it in an Object for armour or CreateAttachment adds the binding to it
 * for other slots. Further components follow from the finished mesh and the part. Some go to the
 * model element and some to the root, which are the same element except for armour.
 */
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
    public const string Unarmed = "Default";

    public static string CreateXml(LookPart part, PartModel mesh, Fabric fabric)
    {
        var model = new XElement(mesh.Model.Name);
        // The model element has no parent yet, so CreateBody puts this very object into the tree,
        // not a copy. What is added to it below therefore still appears in the text of the root.
        var root = part.Slot == Slot.Armor ? CreateBody(model, fabric) : CreateAttachment(model, mesh, part.Slot);
        if (mesh.SwingingChains.Count > 0)
            model.Add(
                CreateComponent("SoftBone", ("roots", string.Join(' ', mesh.SwingingChains))),
                CreateComponent("SoftBoneColliderCollector")
            );
        // PartModel sorts this morph to the front because the game drives the first one, so index
        // 0 means that it exists.
        if (mesh.Model.Meshes[0].FindMorphIndex(FigureKit.FullHealth) == 0)
            model.Add(CreateComponent("EffectBlendShapeByHealth", ("skinnedMeshRenderers", "Mesh")));
        // If the mesh also has the health morph, that one comes first and this test fails, so a
        // part gets at most one of these two components.
        if (mesh.Model.Meshes[0].FindMorphIndex(FigureKit.DrawnBow) == 0)
            model.Add(CreateComponent("BowsTension", ("pointName", Skeleton.BowString), ("bowMesh", "Mesh")));
        if (part.Slot == Slot.Shield)
            model.Add(CreateComponent("ModelAudioData", ("audioSoundType", "Wood")));
        if (part.IsMeleeWeapon)
            model.Add(CreateWeaponTrail(mesh.Model.Meshes[0]));
        if (part.AnimatorSuffix != null)
            root.Add(CreateComponent("ChildWeaponData", ("animatorName", part.AnimatorSuffix)));
        if (part.HasPersonSettings)
            root.Add(CreatePersonComponents(part.Look));
        return root.ToString();
    }

    static XElement CreateBody(XElement model, Fabric fabric)
    {
        var colliders = Skeleton.Colliders.Select(x =>
            CreateItem(
                ("boneName", x.Bone),
                ("colliderType", "Capsule"),
                ("direction", 1),
                ("center", FormatVector(x.Centre)),
                ("radius", x.Radius),
                ("height", x.Height)
            )
        );
        model.Add(
            CreateComponent("ColliderSetup")
                .WithContent(CreateSetter("colliderPreset", CreateSetter("boneSettings", colliders)))
        );
        var points = Skeleton.PointNames.Select(name => CreateItem(("PointName", name), ("TransformPoint", name)));
        string sound = fabric switch
        {
            Fabric.Heavy => "Armor",
            Fabric.Chain => "Chain",
            _ => "Flesh",
        };
        return CreateElement("Object", ("at", "0 0 0"))
            .WithContent(
                CreateComponent("ParentModelData").WithContent(CreateSetter("BindPoints", points)),
                CreateComponent("ModelAudioData", ("audioSoundType", sound)),
                model
            );
    }

    /// <summary>
    /// A part on one bone is bound to a point chosen by bone and slot. A part on several bones
    /// names them in the order of the mesh's own list, to which its corners refer by index, so the
    /// order must be kept.
    /// </summary>
    static XElement CreateAttachment(XElement model, PartModel mesh, Slot slot) =>
        model.WithContent(
            mesh.AttachedBone is { } bone
                ? CreateComponent("ChildModelData", ("bindPoint", Skeleton.GetBindPoint(bone, slot)))
                : CreateComponent(
                    "SkinnedMeshRetarget",
                    ("bindPoint", Skeleton.Root),
                    ("bones", string.Join(' ', mesh.Model.Meshes[0].Bones))
                )
        );

    /// <summary>Creates the trail that a blade leaves in the air. The clips of attacks start it.</summary>
    static XElement CreateWeaponTrail(Mesh mesh)
    {
        // The grip is the origin, so the farthest vertex is taken as the tip, and squared lengths
        // are enough to compare. Scaled by -0.6 below, it points from the tip back towards the
        // grip: a tip at y = 1 gives an edge of y = -0.6.
        var tip = mesh.Vertices.MaxBy(vertex => vertex.Position.LengthSquared()).Position;
        return CreateElement("Each", ("part", PartModel.Grip))
            .WithContent(
                CreateElement(
                        "ParticleSystem",
                        ("name", "swing"),
                        ("at", FormatVector(tip)),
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
                    .WithContent(
                        CreateComponent(
                            nameof(WeaponTrail),
                            ("edge", FormatVector(tip * -0.6f)),
                            ("color", "#FFF8E4"),
                            ("castsShadows", "no")
                        )
                    )
            );
    }

    static IEnumerable<XElement> CreatePersonComponents(Look look)
    {
        // Nodes are compared by value, so only those that differ from the default proportions
        // remain. With default proportions none do, and the setter below is written empty.
        var joints = Skeleton.CreateNodes(look.Proportions).Except(Skeleton.CreateNodes(new()));
        yield return CreateComponent("SpecialAvatar")
            .WithContent(
                CreateSetter(
                    "specialAvatar",
                    joints.Select(x =>
                        CreateItem(("Bone", x.Name), ("At", FormatVector(x.Position)), ("Scale", x.Scale))
                    )
                )
            );
        // The look's own animator comes first. Otherwise the unarmed one is named only if no part
        // of the look has an animator, since CreateXml already writes a ChildWeaponData for such a
        // part.
        if (look.AnimatorSuffix != null)
            yield return CreateComponent(
                "SpecialAnimatorController",
                ("specialAnimatorControllerName", look.AnimatorSuffix)
            );
        else if (LookPart.CreateParts(look).TrueForAll(part => part.AnimatorSuffix == null))
            yield return CreateComponent("ChildWeaponData", ("animatorName", Unarmed));
    }

    /// <summary>
    /// The invariant culture keeps the decimal point where the system would write a comma, as in "0
    /// 0.5 1".
    /// </summary>
    static string FormatVector(Vector3 v) => FormattableString.Invariant($"{v.X} {v.Y} {v.Z}");

    /// <summary>
    /// XAttribute writes numbers independently of the culture, so 0.2f becomes "0.2". It throws on
    /// null, so callers must leave out a value that is missing.
    /// </summary>
    static XElement CreateElement(string name, params (string Name, object Value)[] values) =>
        new(name, values.Select(x => new XAttribute(x.Name, x.Value)));

    static XElement CreateComponent(string component, params (string, object)[] values) =>
        CreateElement("Add", [("is", component), .. values]);

    static XElement CreateItem(params (string, object)[] values) => CreateElement("Item", values);

    static XElement CreateSetter(string field, object content) =>
        CreateElement("Set", ("field", field)).WithContent(content);

    /// <summary>
    /// Changes the element itself and returns it for chaining. Add takes sequences apart, so
    /// content may also be a lazy query.
    /// </summary>
    static XElement WithContent(this XElement element, params object[] content)
    {
        element.Add(content);
        return element;
    }
}
