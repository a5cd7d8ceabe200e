namespace Korvo.Game.Ladder;

using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>The player's standing in the ladder.</summary>
public sealed class LadderPlayerData
{
    public SpecialReactiveProperty<int> Rating { get; } = new(0);
    public SpecialReactiveProperty<int> ChestWinsCount { get; } = new(0);
    public AccountLadderState State { get; set; }
    public int CalibrationBattlesPlayed { get; set; }

    public void UpdateData(LadderUpdateDto data) => Rating.Value = (int)data.CurrentEloRating;
}
