namespace Korvo.Game.Player;

using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>Describes a unit whose model is shown, or whose portrait is rendered.</summary>
public sealed class AvatarSourceData
{
    public string TemplateId;

    /// <summary>The id of the hero's character config; empty for other units.</summary>
    public string VisualId;
    public string AnimatorOverride;
    public Rarity Rarity;

    /// <summary>The name of the portrait's file in the cache; empty if the portrait is not stored.</summary>
    public string CacheId;

    /// <summary>Distinguishes variants of a portrait, such as a light and a dark one.</summary>
    public string AdditionalKey;

    string _modelName;
    string _photoPresetId;

    /// <summary>
    /// The key of the portrait: the model string, followed by the rarity and the additional key. The setter only
    /// expects the model string.
    /// </summary>
    public string ModelName
    {
        get => $"{_modelName}{(int)Rarity}{AdditionalKey}";
        set => _modelName = value;
    }

    /// <summary>The id of the preset, followed by the additional key. The setter only expects the id.</summary>
    public string PhotoPresetId
    {
        get => _photoPresetId + AdditionalKey;
        set => _photoPresetId = value;
    }

    /// <summary>Returns only the model string.</summary>
    public string GetModelNameForLoad() => _modelName;

    /// <summary>Returns null if the unit is not a hero.</summary>
    public CharacterConfig GetCharacter(ClientConfigs configs) =>
        string.IsNullOrEmpty(VisualId) ? null : configs.Characters.GetCharacter(VisualId);

    /// <summary>Returns the model string for a close view: with full detail and an open visor.</summary>
    public string GetModelForLoading(ModelSettings settings, ClientConfigs configs) =>
        settings.GetCorrectModelParts(
            _modelName,
            out _,
            GetCharacter(configs),
            new(isNeedSaveErrors: false, isNeedOpenVisor: true, lodLevel: -1),
            modelOverrideData: null
        );
}
