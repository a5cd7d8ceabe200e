namespace Korvo.ContentBuilder.Models;

/// <summary>
/// The type of a shape, which follows from the first word of its name: "helm.knight" is a helmet and is drawn on the
/// head.
/// </summary>
/// <param name="Bone">The bone of the shape unless the shape uses another one.</param>
/// <param name="AnimatorSuffix">For a weapon, the name of its owner's animator without the prefix "moves_".</param>
public sealed record ShapeKind(Slot Slot, Bone Bone, string AnimatorSuffix = null)
{
    /// <summary>The shape with the skeleton. Without it, boots and belts are only shown as icons.</summary>
    public const string Body = "body";

    static readonly (string Words, ShapeKind Kind)[] Kinds =
    [
        ("body chest belt skirt apron gloves boots tail wings", new(Slot.Armor, Bone.Chest)),
        ("head face ears horns mask", new(Slot.Head, Bone.Head)),
        ("hair", new(Slot.Hair, Bone.Head)),
        ("beard", new(Slot.Beard, Bone.Head)),
        ("helm cap", new(Slot.Helmet, Bone.Head)),
        ("plume", new(Slot.Plume, Bone.Head)),
        ("cloak", new(Slot.Cloak, Bone.Chest)),
        ("shoulders", new(Slot.Collar, Bone.Chest)),
        ("amulet", new(Slot.Chest, Bone.Chest)),
        ("quiver", new(Slot.Quiver, Bone.Chest)),
        ("banner", new(Slot.Banner, Bone.Chest)),
        ("sword axe mace", new(Slot.Weapon, Bone.Weapon, "sword")),
        ("greatsword", new(Slot.Weapon, Bone.Weapon, "greatsword")),
        ("spear", new(Slot.Weapon, Bone.Weapon, "spear")),
        ("knife", new(Slot.Weapon, Bone.Weapon, "knives")),
        ("bow", new(Slot.Weapon, Bone.Shield, "bow")),
        ("crossbow", new(Slot.Weapon, Bone.Weapon, "crossbow")),
        ("staff", new(Slot.Weapon, Bone.Weapon, "staff")),
        ("tool", new(Slot.Weapon, Bone.Weapon)),
        ("offhand", new(Slot.LeftDagger, Bone.Shield)),
        ("shield", new(Slot.Shield, Bone.Shield)),
        ("ring thing", new(Slot.None, Bone.Hips)),
    ];

    public static IEnumerable<string> AnimatorSuffixes =>
        Kinds.Select(x => x.Kind.AnimatorSuffix).OfType<string>().Distinct();

    public bool IsHeld => Slot is Slot.Weapon or Slot.LeftDagger or Slot.Shield;

    public static string GetPrefix(string shape) => shape.Split('.')[0];

    /// <summary>Finds the type of a shape by the first word of its name. Returns null for an unknown word.</summary>
    public static ShapeKind Find(string shape) =>
        Array.Find(Kinds, x => x.Words.Split(' ').Contains(GetPrefix(shape))).Kind;
}
