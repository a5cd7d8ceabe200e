namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;

/// <summary>Replaces the colours of one layer of a part.</summary>
public sealed class ColorOverrideData
{
    public string ModelName;
    public ColorData LayerColor;
    public int LayerIndex;
}
