namespace Korvo.UnitAvatarMaking;

using Korvo.Engine;
using Korvo.Game.Player;
using KorvoUnitAvatarMaking;

/// <summary>The objects in the studio's scene, and the settings for portraits.</summary>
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

    /// <summary>The camera's parent, then the object with the camera.</summary>
    [Authored]
    public List<Transform> CameraTransforms = [];

    [Authored]
    public List<CharacterPresetData> CharacterPresets = [];

    /// <summary>The settings with this id, or the first ones if the id is unknown.</summary>
    public CharacterPresetData GetPreset(string roleId) =>
        CharacterPresets.Find(preset => preset.RoleId == roleId)
        ?? CharacterPresets.FirstOrDefault(new CharacterPresetData());

    /// <summary>The address of the background; empty for no background.</summary>
    public string GetBackground(Rarity rarity) =>
        rarity is >= Rarity.Common and <= Rarity.Astral ? "hero_back_" + rarity.ToString().ToLowerInvariant() : "";
}
