namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>One battle on the map of the campaign.</summary>
public class BaseMission(MissionDTO config)
{
    public string MissionId => config.Id;
    /// <summary>How many heroes may take part.</summary>
    public int DeckSizeUnit => config.DeckSizeUnit;
    /// <summary>Closed until the server says otherwise.</summary>
    public virtual MissionState State { get; private set; }

    public void Update(AccountMission record) => State = record.Status;

    /// <summary>How heroes of this power would fare if nobody led them.</summary>
    public AutoBattleProbability GetAutoBattleProbability(int unitsPower)
    {
        if (unitsPower >= config.BlueRatingForAutoBattle) return AutoBattleProbability.Pointless;
        float spread = (unitsPower + config.MinRatingForAutoBattle) * 0.05f, lead = unitsPower - config.MinRatingForAutoBattle;
        return ((lead + spread) / (lead + spread - (lead - spread))) switch
        {
            <= 0 => AutoBattleProbability.Fail,
            < 0.3f => AutoBattleProbability.MostlyFailed,
            < 0.7f => AutoBattleProbability.SoSo,
            < 1 => AutoBattleProbability.MostlySuccess,
            _ => AutoBattleProbability.Success,
        };
    }
}

public enum AutoBattleProbability
{
    Fail = 0,
    MostlyFailed = 1,
    SoSo = 2,
    MostlySuccess = 3,
    Success = 4,
    /// <summary>So sure that it is not worth watching.</summary>
    Pointless = 5,
}
