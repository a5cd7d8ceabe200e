namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The colours and widths of the paths on a campaign map, for the completed part and the rest.</summary>
public sealed class MapLinesSettings
{
    public Color ColorCompleted = new(248 / 255f, 221 / 255f, 182 / 255f);
    public float ThicknessCompleted = 6;
    public Color ColorUncompleted = new(183 / 255f, 160 / 255f, 127 / 255f);
    public float ThicknessUncompleted = 4;
    public Color OutlineColor = Color.Black;
    public float OutlineThickness = 2;
}
