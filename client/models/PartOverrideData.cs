namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;

/// <summary>A model part that is shown as another one.</summary>
public sealed class PartOverrideData
{
    public string OriginalModelName, OriginalVisualId;
    public string TargetModelName, TargetVisualId;
    public List<ColorData> TargetColorData;
    public float MainMaskSmoothness;
    public bool IsWoman;
}
