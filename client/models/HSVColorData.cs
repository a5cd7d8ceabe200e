namespace Korvo.Game.Controllers;

/// <summary>A tint of the skin; the hue is a part of a turn.</summary>
public sealed class HSVColorData
{
    public float Hue;
    public float Saturation;
    public float Value;
}
