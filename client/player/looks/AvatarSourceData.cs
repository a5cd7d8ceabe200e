namespace Korvo.Game.Player;

using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>Says whose figure to show or to photograph, and how.</summary>
public sealed class AvatarSourceData
{
    public string TemplateId;

    /// <summary>The hero's character; empty for all others.</summary>
    public string VisualId;
    public string AnimatorOverride;
    public Rarity Rarity;

    /// <summary>The name of the picture's file; empty if it is not to be kept.</summary>
    public string CacheId;

    /// <summary>Tells variants of one picture apart, such as a light and a dark one.</summary>
    public string AdditionalKey;

    string _modelName;
    string _photoPresetId;

    /// <summary>
    /// Set to the model string. What is read names the picture of that model: the string with rarity and additional key
    /// behind it.
    /// </summary>
    public string ModelName
    {
        get => $"{_modelName}{(int)Rarity}{AdditionalKey}";
        set => _modelName = value;
    }

    /// <summary>Set to the id of a preset. What is read has the additional key behind it.</summary>
    public string PhotoPresetId
    {
        get => _photoPresetId + AdditionalKey;
        set => _photoPresetId = value;
    }

    public string GetModelNameForLoad() => _modelName;

    /// <summary>Null for a figure that is no hero.</summary>
    public CharacterConfig GetCharacter(ClientConfigs configs) =>
        string.IsNullOrEmpty(VisualId) ? null : configs.Characters.GetCharacter(VisualId);

    /// <summary>The model as it is seen closely: whole, in full detail, and with its visor open.</summary>
    public string GetModelForLoading(ModelSettings settings, ClientConfigs configs) =>
        settings.GetCorrectModelParts(
            _modelName,
            out _,
            GetCharacter(configs),
            new(isNeedSaveErrors: false, isNeedOpenVisor: true, lodLevel: -1),
            null
        );
}
