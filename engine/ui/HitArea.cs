namespace Korvo.Engine;

/// <summary>An invisible graphic that only receives pointer events.</summary>
public sealed class HitArea : Graphic
{
    protected internal override bool DrawsNothing => true;
}
