/*
 * Holds the looks of heroes and monsters as fixed tables, and derives townsfolk from a number. A
 * look here is only data: a build, five colours, a blank-separated list of part names and up to
 * two held objects. Citizen draws its choices one after another from a single seeded generator, so
 * equal seeds give equal citizens.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>Everybody who has a look of their own.</summary>
public static class Roster
{
    /// <summary>
    /// These must stay above Heroes: static fields are initialised in the order of the text, and a
    /// build declared further down would still be null when the table reads it.
    /// </summary>
    static readonly Build Slim = new(1, 1, 1, 1, 1.1f, 0.94f), Plain = new(), Big = new(1.18f, 0.86f, 1.14f, 1.22f, 1, 1.22f),
        Child = new(0.78f, 1.12f, 0.9f, 0.9f, 0.8f, 0.9f);

    /// <summary>
    /// The Archer passes an empty Weapon because the bow goes in the last argument, Shield.
    /// </summary>
    public static readonly Look[] Heroes =
    [
        new("Warrior", Plain, Paint.Skin1, Paint.Autumn.Shade(0.8f), Paint.Red, Paint.Blue, Paint.Steel,
            "body head face hair.short beard.short helm.knight chest.plate shoulders.plate gloves.plate boots.plate cloak", "sword", "round"),
        new("Archer", Slim, Paint.Skin1, Paint.Ginger, Paint.Green, Paint.Leather, Paint.Gold,
            "body head face hair.pony chest.vest shoulders.leaf gloves.cuff boots.tall quiver cloak.short", "", "bow"),
        new("Mage", Plain, Paint.Skin2, Paint.Bone, Paint.Violet, Paint.Blue, Paint.Gold,
            "body head face beard.long hair.short helm.wizard chest.robe skirt gloves.sleeve boots.soft", "crystal"),
        new("Healer", Slim, Paint.Skin3, Paint.Ink, Paint.Linen, Paint.Teal, Paint.Gold,
            "body head face hair.bun helm.circlet chest.robe skirt shoulders.mantle gloves.sleeve boots.soft", "sun"),
        new("Rogue", Slim, Paint.Skin2, Paint.Ink, Paint.Night, Paint.Teal, Paint.Iron,
            "body head face mask helm.hood chest.vest gloves.cuff boots.tall cloak.short", "dagger", "dagger"),
        new("Brute", Big, Paint.Skin1.Shade(0.94f), Paint.Rust, Paint.Leather, Paint.Ochre, Paint.Iron,
            "body head face beard.braids helm.horns chest.bare shoulders.fur gloves.cuff boots.fur", "axe2"),
    ];
    public static readonly Look[] Monsters =
    [
        new("Toadstool", new(0.92f, 1.15f, 0.9f, 1, 0.8f, 0.95f), Paint.Bone, Paint.Red, Paint.Bone.Shade(0.9f), Paint.Green, Paint.Bone,
            "body head face.cross cap.mushroom chest.moss gloves.claw boots.soft", "club"),
        new("Golem", new(1.22f, 0.74f, 1.25f, 1.5f, 0.8f, 1.4f), Paint.Stone, Paint.Green, Paint.StoneDark, Paint.Water, Paint.Stone, "stone"),
        new("Imp", new(0.9f, 1.1f, 0.85f, 1.05f, 0.9f, 0.9f), Paint.Demon, Paint.Ink, Paint.Wine, Paint.Ember, Paint.Iron,
            "body head face.cross ears horns wings chest.bare gloves.claw boots.claw", "fork"),
    ];

    /// <summary>Townsfolk from a number: the same parts, plainer colours.</summary>
    public static Look Citizen(int seed)
    {
        // The multiplication sets neighbouring seeds far apart: 0 becomes 5, 1 becomes 7924 and 2
        // becomes 15843.
        var r = new Random(seed * 7919 + 5);
        // Each call uses up one number of the generator, so adding or moving a call changes the
        // later choices for existing seeds. At least one argument is needed.
        T Pick<T>(params T[] a) => a[r.Next(a.Length)];
        // Repeating a value raises its chance: Plain fills two of five places, so it comes up in
        // 40 % of draws. The optional last part brings its own leading blank, so that the joined
        // names stay separated and an empty choice adds nothing.
        return new("Citizen", Pick(Slim, Plain, Plain, Child, Big), Pick(Paint.Skin1, Paint.Skin2, Paint.Skin3),
            Pick(Paint.Ink, Paint.Timber, Paint.Autumn, Paint.Thatch, Paint.Bone),
            Pick(Paint.Red, Paint.Teal, Paint.Violet, Paint.Blue, Paint.Ochre, Paint.Green), Pick(Paint.Linen, Paint.Leather, Paint.Timber), Paint.Gold,
            "body head face chest.vest boots.tall gloves.cuff " + Pick("hair.short", "hair.bun", "hair.pony", "hair.short beard.short",
                "hair.short helm.straw") + Pick("", " skirt", " apron"));
    }
}
