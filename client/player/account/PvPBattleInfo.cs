namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>Whether the server currently allows the player to fight for the ladder.</summary>
public sealed class PvPBattleInfo
{
    public SpecialReactiveProperty<bool> RatingBattleAvailable { get; } = new(false);

    public void Update(PvPBattleInfoDto dto) => RatingBattleAvailable.Value = dto.RatingPvpAvailable;
}
