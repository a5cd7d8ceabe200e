namespace Korvo.UnitAvatarMaking;

using Korvo.Engine;
using Korvo.Game.Player;
using KorvoUnitAvatarMaking;

/// <summary>The things of the studio's scene, and the shots that it knows.</summary>
public sealed class PhotoDatabase : Component
{
    public Transform StudioRoot;
    public ContentReference PoserAnimatorController;
    public Camera PhotoCamera;
    public Transform PhotoPlace;
    public AvatarSettings AvatarSettings;
    public List<PhotoLight> RegisterdLights = [];
    public SpriteRenderer BackPicture;

    /// <summary>The camera's parent, then what holds the camera.</summary>
    public List<Transform> CameraTransforms = [];
    public List<CharacterPresetData> CharacterPresets = [];

    /// <summary>The first preset stands for every unknown id.</summary>
    public CharacterPresetData GetPreset(string roleId) =>
        CharacterPresets.Find(preset => preset.RoleId == roleId)
        ?? CharacterPresets.FirstOrDefault(new CharacterPresetData());

    /// <summary>Empty for no background.</summary>
    public string GetBackground(Rarity rarity) =>
        rarity is >= Rarity.Common and <= Rarity.Astral ? "hero_back_" + rarity.ToString().ToLowerInvariant() : "";
}
