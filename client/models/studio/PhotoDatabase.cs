namespace Korvo.UnitAvatarMaking;

using Korvo.Engine;
using Korvo.Game.Player;
using KorvoUnitAvatarMaking;

/// <summary>The things of the studio's scene, and the shots that it knows.</summary>
public sealed class PhotoDatabase : Component
{
    [Authored]
    public Transform StudioRoot;

    [Authored]
    public ContentReference PoserAnimatorController;

    [Authored]
    public Camera PhotoCamera;

    [Authored]
    public Transform PhotoPlace;

    [Authored]
    public AvatarSettings AvatarSettings;

    [Authored]
    public List<PhotoLight> RegisterdLights = [];

    [Authored]
    public SpriteRenderer BackPicture;

    /// <summary>The camera's parent, then what holds the camera.</summary>
    [Authored]
    public List<Transform> CameraTransforms = [];

    [Authored]
    public List<CharacterPresetData> CharacterPresets = [];

    /// <summary>The first preset stands for every unknown id.</summary>
    public CharacterPresetData GetPreset(string roleId) =>
        CharacterPresets.Find(preset => preset.RoleId == roleId)
        ?? CharacterPresets.FirstOrDefault(new CharacterPresetData());

    /// <summary>Empty for no background.</summary>
    public string GetBackground(Rarity rarity) =>
        rarity is >= Rarity.Common and <= Rarity.Astral ? "hero_back_" + rarity.ToString().ToLowerInvariant() : "";
}
