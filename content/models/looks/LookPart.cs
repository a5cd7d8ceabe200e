namespace Korvo.ContentBuilder.Models;

/// <summary>What the game loads as one thing: the shapes of a look that share a slot.</summary>
/// <param name="Bringer">
/// The slot of the part that brings this one along; null for one that is named by the tables itself.
/// </param>
public sealed record LookPart(Look Look, Slot Slot, string[] Shapes, Slot? Bringer)
{
    /// <summary>The game knows these bodies by name.</summary>
    const string BuiltIn = "chr_mob_";

    public string Name =>
        Slot == Slot.Armor && Look.Id.StartsWith(BuiltIn, StringComparison.Ordinal)
            ? Look.Id
            : $"{Look.Id}_{Slot.ToString().ToLowerInvariant()}";

    /// <summary>
    /// The address of its form for crowds and battles. The game would load a brought part in that form always, so those
    /// have none.
    /// </summary>
    public string CoarseName => Bringer == null ? Name + "_coarse" : null;

    /// <summary>The part that says how the person is built and how he moves.</summary>
    public bool IsPerson => Look.IsPerson && Slot == (Look.Kind == LookKind.Hero ? Slot.Head : Slot.Armor);

    public string Moves => Shapes.Select(shape => ShapeKind.Of(shape).Moves).FirstOrDefault(moves => moves != null);

    /// <summary>A blade or a haft, with which its owner strikes.</summary>
    public bool IsSwung => Slot == Slot.LeftDagger || Moves is "sword" or "greatsword" or "spear" or "knives";

    /// <summary>In the order of the shapes; empty for a thing that is only shown.</summary>
    public static List<LookPart> Of(Look look)
    {
        bool hasBody = look.Shapes.Any(shape => ShapeKind.WordOf(shape) == ShapeKind.Body);
        var slots = look.Shapes.GroupBy(SlotOf).Where(slot => slot.Key != Slot.None).ToList();
        return slots.ConvertAll(slot => new LookPart(look, slot.Key, [.. slot], BringerOf(slot.Key)));

        Slot SlotOf(string shape) =>
            ShapeKind.Of(shape) switch
            {
                { IsHeld: false } when look.Kind == LookKind.Unit => Slot.Armor,
                { Slot: Slot.Armor } when !hasBody => Slot.None,
                var kind => kind.Slot,
            };

        Slot? BringerOf(Slot slot) =>
            look.Kind switch
            {
                LookKind.Hero when slot is Slot.Hair or Slot.Beard or Slot.Helmet or Slot.Plume => Slot.Head,
                LookKind.Hero when slot is not (Slot.Head or Slot.Armor) => Slot.Armor,
                LookKind.Gear when slot != slots[0].Key => slots[0].Key,
                _ => null,
            };
    }

    /// <summary>Gear leaves its two colours and the wearer's skin to the game.</summary>
    public FigureKit Draw(float detail) =>
        Look.Kind switch
        {
            LookKind.Unit => Look.DrawTogether(Shapes, detail),
            LookKind.Hero => Look.Draw(Shapes, detail),
            _ => (
                Look with
                {
                    Main = Paint.Tinted(PartMesh.MainTint),
                    Second = Paint.Tinted(PartMesh.SecondTint),
                    Skin = Paint.Tinted(PartMesh.SkinTint),
                }
            ).Draw(Shapes, detail),
        };
}
