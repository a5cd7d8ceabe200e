namespace Korvo.Game.Labyrinth;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>The battle on a cell, in the form in which the client can start it.</summary>
public sealed class LabyrinthMission : IMission
{
    const int FullDetail = -1;

    readonly LabyrinthMisionDTO _serverData;

    public LabyrinthMission(
        LabyrinthMisionDTO serverData,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ModelConstructor modelConstructor
    )
    {
        _serverData = serverData;
        foreach (var enemy in (serverData.Enemies ?? []).OrderByDescending(enemy => enemy.IsBoss))
        {
            if (!clientConfigs.Value.Units.TryGetUnit(enemy.VisualId, out var unit))
                continue;

            modelConstructor.GetUnitModelPartDatas(enemy.VisualId, out var parts, out _, FullDetail);
            Enemy.Add(new(enemy, parts, unit));
        }
    }

    /// <summary>The boss comes first. Enemies that the client's tables do not contain are left out.</summary>
    public List<EnemyHero> Enemy { get; } = [];
    public int GearScore => _serverData.Power;
    public BattleDifficult BattleDifficult => _serverData.BattleDifficult;
    public string MissionId => _serverData.Id;

    // There is no price and no reward here: the player pays for entering the cell, and rewards are in chests.
    public List<ItemBase> Price => [];
    public List<ItemBase> AutoBattlePrice => [];

    [Unused]
    public float AutoBattleChance => 0;
    public List<ItemBase> Reward => [];
    public List<ItemBase> PossibleMissedRewards => [];

    public BattleType GetBattleType() => BattleType.LABYRINTH;

    public string GetMissionType() => MissionTypes.LABYRINTH_MISSION;

    public List<string> GetUsedResources() => [.. _serverData.SceneIds ?? []];

    public string GetMissionName() => "";

    public sealed class Factory : Factory<LabyrinthMisionDTO, LabyrinthMission>;
}
