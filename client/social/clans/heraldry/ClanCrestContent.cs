/*
 * Wraps one pattern from the configs for ClanLogoStorage, where its position in AvailableCrests is
 * the index written to the emblem.
 */
namespace Korvo.Social;

using Korvo.Game.DTO;
using Korvo.Settings.Content;

/// <summary>A shape for an emblem.</summary>
public sealed class ClanCrestContent(HeraldicPatternConfig config)
{
    [Unused]
    CollectableItemDto _state;

    public HeraldicPatternConfig Config => config;

    [Unused]
    public string CrestIcon { get; } = config.Crest.ToString();

    [Unused]
    public string CrestFrameIcon { get; } = config.CrestFrame.ToString();
    /// <summary>
    /// False while there is no state, since null does not equal true.
    /// </summary>
    public bool IsAvailable => _state?.IsReceived == true;

    [Unused]
    public void UpdateState(CollectableItemDto state) => _state = state;
}
