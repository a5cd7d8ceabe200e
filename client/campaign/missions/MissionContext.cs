namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>The services that all types of missions need.</summary>
public sealed record MissionContext(
    ItemFactory ItemFactory,
    ItemHelper ItemHelper,
    UnitStorage UnitStorage,
    PlayerLimits PlayerLimits,
    PlayerAccountInfo AccountInfo,
    PlayerCurrencies Currencies
);
