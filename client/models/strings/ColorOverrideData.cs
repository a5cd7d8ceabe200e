namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;

/// <summary>One layer of a model part in colours of its own.</summary>
public sealed class ColorOverrideData
{
    public string ModelName;
    public ColorData LayerColor;
    public int LayerIndex;
}
