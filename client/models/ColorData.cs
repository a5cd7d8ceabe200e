namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>The two colours of one layer of a model part.</summary>
public sealed class ColorData
{
    public Color Color1;
    public Color Color2;
}
