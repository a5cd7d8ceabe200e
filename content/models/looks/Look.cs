namespace Korvo.ContentBuilder.Models;

/// <summary>Proportions, as multipliers of the standard figure of 2.6 heads.</summary>
public sealed record Build(
    float Size = 1,
    float Head = 1,
    float Torso = 1,
    float Arm = 1,
    float Leg = 1,
    float Wide = 1
);

/// <summary>Whose look it is, which decides how it is divided into parts.</summary>
public enum LookKind
{
    /// <summary>Body, head, hair and so on, each of which gear may replace or hide.</summary>
    Hero,

    /// <summary>A citizen, a worker or a monster: one body with all on it, and what it holds.</summary>
    Unit,

    /// <summary>One part, which brings the others along.</summary>
    Gear,

    /// <summary>Parts that each take over their slot.</summary>
    Skin,
}

/// <summary>One line of the look tables: names of shapes, and the colours that they are drawn in.</summary>
public sealed record Look(string Id, LookKind Kind, string[] Shapes)
{
    public Build Build { get; init; } = new();
    public bool IsWoman { get; init; }
    public Paint Skin { get; init; } = Paint.Skin1;
    public Paint Hair { get; init; } = Paint.Ink;

    /// <summary>On gear, dyes change this colour and the second.</summary>
    public Paint Main { get; init; } = Paint.Red;
    public Paint Second { get; init; } = Paint.Linen;
    public Paint Metal { get; init; } = Paint.Steel;
    public Paint Trim { get; init; } = Paint.Gold;

    public Feeling Feeling { get; init; }

    /// <summary>How a unit moves that has its own way: by the animator "moves_" and this.</summary>
    public string Moves { get; init; }

    public bool IsPerson => Kind is LookKind.Hero or LookKind.Unit;

    /// <summary>Draws shapes of this look into a new kit.</summary>
    /// <param name="detail">1 close up, less for crowds and battles.</param>
    public FigureKit Draw(IEnumerable<string> shapes, float detail = 1)
    {
        var m = new FigureKit { Detail = detail };
        foreach (string shape in shapes)
        {
            m.Bone = (int)ShapeKind.Of(shape).Bone;
            m.Jitter = 0.03f;
            m.IsSoft = false;
            FigureParts.Draw(shape, m, this);
        }
        if (IsWoman)
            m.Settle(FigureKit.Woman);
        return m;
    }

    /// <summary>
    /// The same for shapes that are never taken apart: what one of them hides is left out, and hair lies as it does
    /// under the hat.
    /// </summary>
    public FigureKit DrawTogether(IReadOnlyCollection<string> shapes, float detail = 1)
    {
        bool Has(Slot slot) => shapes.Any(shape => ShapeKind.Of(shape).Slot == slot);
        var m = Draw(shapes, detail);
        if (m.Hidden.Count > 0)
            m = Draw(
                shapes.Where(shape => !m.Hidden.Exists(rule => rule.Slot == ShapeKind.Of(shape).Slot)).ToArray(),
                detail
            );
        if (Has(Slot.Helmet))
            m.Settle(FigureKit.UnderHelmet);
        m.Settle(Has(Slot.Cloak) ? FigureKit.WithCloak : FigureKit.NoCloak);
        m.Morphs.RemoveAll(mark => mark.Name != FigureKit.Vigour);
        return m;
    }
}
