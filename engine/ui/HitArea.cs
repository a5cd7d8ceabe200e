namespace Korvo.Engine;

/// <summary>Catches the pointer without being seen.</summary>
public sealed class HitArea : Graphic;
