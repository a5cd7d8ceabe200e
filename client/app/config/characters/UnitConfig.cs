namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>The visuals of a unit: its model parts, its effects, and the settings for its portraits.</summary>
public sealed class UnitConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public string PhotoPreset;
    public string LabyrinthPhotoPreset;
    public float BossScaleOffset;
    public float LabyrinthScale;
    public List<string> ModelParts = [];
    public ContentReference[] SpawnEffects = [];
    public bool IsInitialSpawnEffect;
    public ContentReference[] DeathEffects = [];
    public List<HSVColorData> SkinColors = [];
    public string AnimatorOverrideName;
}
