namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>One battle on the map of the campaign.</summary>
public class BaseMission(MissionDTO config)
{
    public string MissionId => config.Id;
    /// <summary>Closed until the server says otherwise.</summary>
    public virtual MissionState State { get; private set; }

    public void Update(AccountMission record) => State = record.Status;
}
