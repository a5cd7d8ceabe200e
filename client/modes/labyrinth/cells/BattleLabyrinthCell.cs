namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>Enemies stand in the way.</summary>
public sealed partial class BattleLabyrinthCell : LabyrinthCell
{
    /// <summary>
    /// The enemies are shown as silhouettes once more, and step into the light when the screen has opened.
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

    /// <summary>The battle of the cell; null if the server has named none.</summary>
    public IMission Mission => _labyrinthMission;
    public List<EnemyHero> Enemies => [.. _labyrinthMission?.Enemy ?? []];
    public int GearScore => _labyrinthMission?.GearScore ?? 0;
    public BattleDifficult BattleDifficult => _labyrinthMission?.BattleDifficult ?? BattleDifficult.normal;
    public bool IsBossBattle => BattleDifficult == BattleDifficult.boss;

    public sealed class Factory : Factory<LabyrinthCellDto, BattleLabyrinthCell>;
}
