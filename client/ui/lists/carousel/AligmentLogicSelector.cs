namespace Korvo.UI;

/// <summary>Selects the <see cref="AligmentLogicBase"/> for the corner that a layout starts from.</summary>
public sealed class AligmentLogicSelector
{
    static readonly Dictionary<Aligment, AligmentLogicBase> _logics = new()
    {
        [Aligment.UpperLeft] = new AligmentLogicUpperLeft(),
        [Aligment.UpperRight] = new AligmentLogicUpperRight(),
        [Aligment.LowerLeft] = new AligmentLogicLowerLeft(),
        [Aligment.LowerRight] = new AligmentLogicLowerRight(),
    };

    /// <summary>Null until a corner is set.</summary>
    public AligmentLogicBase Current { get; private set; }

    public void SetAligment(Aligment aligment) => Current = _logics[aligment];
}
