namespace Korvo.ContentBuilder.Models;

/// <summary>The shapes of a look that share a slot. The game loads them as one model.</summary>
/// <param name="ParentSlot">
/// The slot of the part that this one is loaded with; null if tables refer to it directly.
/// </param>
public sealed record LookPart(Look Look, Slot Slot, string[] Shapes, Slot? ParentSlot)
{
    /// <summary>The prefix of looks whose bodies the game refers to by the id of the look.</summary>
    const string MonsterPrefix = "chr_mob_";

    public string Name =>
        Slot == Slot.Armor && Look.Id.StartsWith(MonsterPrefix, StringComparison.Ordinal)
            ? Look.Id
            : $"{Look.Id}_{Slot.ToString().ToLowerInvariant()}";

    /// <summary>
    /// The address of the version with fewer triangles, for crowds and battles. Null for parts that are loaded with
    /// another one, because the game would then always use this version.
    /// </summary>
    public string LowDetailName => ParentSlot == null ? Name + "_coarse" : null;

    /// <summary>Whether this part also contains the proportions and the animator of the person.</summary>
    public bool HasPersonSettings => Look.IsPerson && Slot == (Look.Kind == LookKind.Hero ? Slot.Head : Slot.Armor);

    public string AnimatorSuffix =>
        Shapes.Select(shape => ShapeKind.Find(shape).AnimatorSuffix).FirstOrDefault(moves => moves != null);

    /// <summary>Whether the part is a weapon that its owner swings, so that it leaves a trail.</summary>
    public bool IsMeleeWeapon =>
        Slot == Slot.LeftDagger || AnimatorSuffix is "sword" or "greatsword" or "spear" or "knives";

    /// <summary>Divides a look into parts. Items that are only shown as icons have none.</summary>
    public static List<LookPart> CreateParts(Look look)
    {
        bool hasBody = look.Shapes.Any(shape => ShapeKind.GetPrefix(shape) == ShapeKind.Body);
        var slots = look.Shapes.GroupBy(GetSlot).Where(slot => slot.Key != Slot.None).ToList();
        return slots.ConvertAll(slot => new LookPart(look, slot.Key, [.. slot], GetParentSlot(slot.Key)));

        Slot GetSlot(string shape) =>
            ShapeKind.Find(shape) switch
            {
                { IsHeld: false } when look.Kind == LookKind.Unit => Slot.Armor,
                { Slot: Slot.Armor } when !hasBody => Slot.None,
                var kind => kind.Slot,
            };

        Slot? GetParentSlot(Slot slot) =>
            look.Kind switch
            {
                LookKind.Hero when slot is Slot.Hair or Slot.Beard or Slot.Helmet or Slot.Plume => Slot.Head,
                LookKind.Hero when slot is not (Slot.Head or Slot.Armor) => Slot.Armor,
                LookKind.Gear when slot != slots[0].Key => slots[0].Key,
                _ => null,
            };
    }

    /// <summary>Draws the shapes. On gear, the two colours and the skin of the wearer are left to the game.</summary>
    public FigureKit Draw(float detail) =>
        Look.Kind switch
        {
            LookKind.Unit => Look.DrawCombined(Shapes, detail),
            LookKind.Hero => Look.Draw(Shapes, detail),
            _ => (
                Look with
                {
                    Main = Paint.CreateTinted(PartModel.MainTint),
                    Second = Paint.CreateTinted(PartModel.SecondTint),
                    Skin = Paint.CreateTinted(PartModel.SkinTint),
                }
            ).Draw(Shapes, detail),
        };
}
