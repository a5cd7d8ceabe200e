namespace Korvo.ContentBuilder.Models;

/// <summary>The proportions of a figure, as factors of the standard figure, which is 2.6 heads tall.</summary>
public sealed record BodyProportions(
    float Size = 1,
    float Head = 1,
    float Torso = 1,
    float Arm = 1,
    float Leg = 1,
    float Wide = 1
);

/// <summary>The type of a look, which decides how the look is divided into parts.</summary>
public enum LookKind
{
    /// <summary>A hero, with separate parts for body, head, hair and so on, which gear can replace.</summary>
    Hero,

    /// <summary>A citizen, worker or monster: one part for the whole body, and others for held items.</summary>
    Unit,

    /// <summary>An item, with a main part and others that are loaded with it.</summary>
    Gear,

    /// <summary>A skin, whose parts replace those in the same slots.</summary>
    Skin,
}

/// <summary>A row of the look tables: the names of shapes, and the colours in which they are drawn.</summary>
public sealed record Look(string Id, LookKind Kind, string[] Shapes)
{
    public BodyProportions Proportions { get; init; } = new();
    public bool IsWoman { get; init; }
    public Paint Skin { get; init; } = Paint.Skin1;
    public Paint Hair { get; init; } = Paint.Ink;

    /// <summary>The main colour. On gear, dyes change this colour and the second one.</summary>
    public Paint Main { get; init; } = Paint.Red;
    public Paint Second { get; init; } = Paint.Linen;
    public Paint Metal { get; init; } = Paint.Steel;
    public Paint Trim { get; init; } = Paint.Gold;

    public Feeling Feeling { get; init; }

    /// <summary>The name of the unit's animator without the prefix "moves_"; null for the normal one.</summary>
    public string AnimatorSuffix { get; init; }

    public bool IsPerson => Kind is LookKind.Hero or LookKind.Unit;

    /// <summary>Draws shapes of this look into a new kit.</summary>
    /// <param name="detail">1 for close-ups, less for crowds and battles.</param>
    public FigureKit Draw(IEnumerable<string> shapes, float detail = 1)
    {
        var m = new FigureKit { Detail = detail };
        foreach (string shape in shapes)
        {
            m.Bone = (int)ShapeKind.Find(shape).Bone;
            m.BrightnessVariation = 0.03f;
            m.IsSmooth = false;
            ShapeCatalog.DrawShape(shape, m, this);
        }
        if (IsWoman)
            m.BakeMorphs(FigureKit.Woman);
        return m;
    }

    /// <summary>
    /// Like <see cref="Draw"/>, for shapes that always stay together. Shapes that another one hides are left out, and
    /// the hair is already adapted to the helmet.
    /// </summary>
    public FigureKit DrawCombined(IReadOnlyCollection<string> shapes, float detail = 1)
    {
        bool Has(Slot slot) => shapes.Any(shape => ShapeKind.Find(shape).Slot == slot);
        var m = Draw(shapes, detail);
        if (m.Hidden.Count > 0)
            m = Draw(
                shapes.Where(shape => !m.Hidden.Exists(rule => rule.Slot == ShapeKind.Find(shape).Slot)).ToArray(),
                detail
            );
        if (Has(Slot.Helmet))
            m.BakeMorphs(FigureKit.UnderHelmet);
        m.BakeMorphs(Has(Slot.Cloak) ? FigureKit.WithCloak : FigureKit.NoCloak);
        m.Morphs.RemoveAll(mark => mark.Name != FigureKit.FullHealth);
        return m;
    }
}
