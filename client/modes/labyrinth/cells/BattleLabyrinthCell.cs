namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>A cell with enemies whom the squad must defeat.</summary>
public sealed partial class BattleLabyrinthCell : LabyrinthCell
{
    /// <summary>
    /// If true, the enemies are still silhouettes, although the squad can reach them. They are revealed when the screen
    /// opens.
    /// </summary>
    public bool IsForceShowDarkUnit;

    readonly LabyrinthMission _labyrinthMission;

    public BattleLabyrinthCell(
        LabyrinthCellDto record,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ArtifactsStorage artifactsStorage,
        LabyrinthMission.Factory missionFactory
    )
        : base(record, clientConfigs, artifactsStorage)
    {
        if (record.Mission != null)
            _labyrinthMission = missionFactory.Create(record.Mission);
        else
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Can't create mission for battle cell: " + Id);
    }

    public override bool IsNeedLoadEnemies => IsCellFurtherThanCurrent;

    /// <summary>Null if the server has not sent a battle for this cell.</summary>
    public IMission Mission => _labyrinthMission;
    public List<EnemyHero> Enemies => [.. _labyrinthMission?.Enemy ?? []];
    public int GearScore => _labyrinthMission?.GearScore ?? 0;
    public BattleDifficult BattleDifficult => _labyrinthMission?.BattleDifficult ?? BattleDifficult.normal;
    public bool IsBossBattle => BattleDifficult == BattleDifficult.boss;

    public sealed class Factory : Factory<LabyrinthCellDto, BattleLabyrinthCell>;
}
