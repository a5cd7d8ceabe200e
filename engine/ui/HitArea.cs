namespace Korvo.Engine;

/// <summary>Catches the pointer without being seen.</summary>
public sealed class HitArea : Graphic
{
    protected internal override bool DrawsNothing => true;
}
