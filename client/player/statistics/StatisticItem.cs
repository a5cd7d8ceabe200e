/*
 * Joins a value from the server with its icon and description, whose config is looked up by id
 * only on creation; updates replace just the value.
 */
namespace Korvo.Game.PlayerStatistics;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>One value of the player's statistics.</summary>
public sealed class StatisticItem
{
    const string DEFAULT = "default";

    readonly StatisticConfig _config;

    public StatisticItem(StatisticDto dto, SpecialReactiveProperty<ClientConfigs> configs)
    {
        Value = dto.Value;
        var statistics = configs.Value.StatisticsConfig;
        // An id without its own entry falls back to "default". If _config is still null, the icon
        // is an empty string.
        if (!statistics.TryGetItem(dto.Id, out _config))
            statistics.TryGetItem(DEFAULT, out _config);
    }

    public ulong Value { get; private set; }
    public string Icon => $"{_config?.Icon}";
    public string Description => Localization.Text(_config?.Description);

    public void Update(StatisticDto dto) => Value = dto.Value;

    public sealed class Factory : Factory<StatisticDto, StatisticItem>;
}
