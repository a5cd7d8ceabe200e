/*
 * Combines the server's record of an achievement with its look from the client configs. The look
 * and the reward items are chosen once in the constructor, while Update and MarkTaken replace the
 * record, from which the progress and state properties are computed on each access. CompareTo uses
 * these computed values, so a list of items has to be sorted again after a record changes.
 */
namespace Korvo.Game.Achievements;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>An achievement with the player's progress and the reward.</summary>
public sealed class AchievementItem : IComparable<AchievementItem>
{
    const string DEFAULT = "default";

    readonly AchievementConfig _config;
    AchievementDto _dto;

    public AchievementItem(AchievementDto dto, ItemFactory itemFactory, SpecialReactiveProperty<ClientConfigs> configs)
    {
        _dto = dto;
        var achievements = configs.Value.AchievementsConfig;
        // An unknown id falls back to the default look. If that is missing too, _config has no
        // value, hence the null checks in the properties that read it.
        if (!achievements.TryGetItem(dto.Id, out _config))
            achievements.TryGetItem(DEFAULT, out _config);
        Reward = ItemBase.CreateItems(itemFactory, dto.Reward);
    }

    public List<ItemBase> Reward { get; }
    public string Id => _dto.Id;
    public int Value => _dto.Value;
    public int MaxValue => _dto.MaxValue;
    public bool IsRewardTaken => _dto.IsRewardTaken;
    public string IconEnabled => $"{_config?.IconEnabled}";

    [Unused]
    public string IconDisabled => $"{_config?.IconDisabled}";
    public string Name => Localization.Text(_config?.Name);
    public string Description => (_config?.Description).Translate(MaxValue);

    /// <summary>Whether the reward can be collected.</summary>
    public bool IsNeedShowGlow => Value == MaxValue && !IsRewardTaken;

    [Unused]
    public bool IsNeedShowProgress => MaxValue > 1;
    /// <summary>
    /// The cast avoids integer division, so 3 of 4 gives 0.75 and not 0; a maximum of 0 gives 0
    /// instead of NaN.
    /// </summary>
    public float Progress => MaxValue == 0 ? 0 : (float)Value / MaxValue;
    public int[] ProgressData => [Value, MaxValue];

    [Unused]
    public string ProgressText => $"{Value}/{MaxValue}";

    public void Update(AchievementDto dto) => _dto = dto;

    /// <summary>Shows the reward as taken until the server's record arrives.</summary>
    public void MarkTaken() =>
        _dto = new()
        {
            Id = Id,
            MaxValue = MaxValue,
            IsRewardTaken = true,
            Reward = [],
        };

    public int CompareTo(AchievementItem other)
    {
        // The operands are swapped to put true first. With a maximum of 5, an uncollected 5/5
        // precedes 3/5, which precedes 1/5, and taken ones follow. Equal items are ordered by id,
        // because List.Sort is not stable and could otherwise shuffle them.
        int order = other.IsNeedShowGlow.CompareTo(IsNeedShowGlow);
        if (order == 0)
            order = IsRewardTaken.CompareTo(other.IsRewardTaken);
        if (order == 0)
            order = other.Progress.CompareTo(Progress);
        return order != 0 ? order : string.CompareOrdinal(Id, other.Id);
    }

    public sealed class Factory : Factory<AchievementDto, AchievementItem>;
}
