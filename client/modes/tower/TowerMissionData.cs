namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Tower;
using Korvo.Logging;
using Korvo.Settings.Content;

/// <summary>One floor of the tower, which is also the mission that starts the battle there.</summary>
public sealed class TowerMissionData : IMission
{
    const string PortraitKey = "stage_{0}_unit_{1}{2}";
    const string DarkSuffix = "_dark";
    const string LightSuffix = "_light";

    /// <summary>No floor has more than two full rows of enemies.</summary>
    const int MAX_UNITS_IN_ROW = 3;

    readonly TowerMissionClientView _missionConfig;
    readonly MissionContext _context;
    readonly SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    readonly ModelConstructor _modelConstructor;
    readonly List<TowerEnemyData> _firstLine = [];
    readonly List<TowerEnemyData> _secondLine = [];
    readonly List<TowerEnemyData> _enemies = [];

    public TowerMissionData(
        TowerMissionClientView missionConfig,
        MissionContext context,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ModelConstructor modelConstructor
    )
    {
        _missionConfig = missionConfig;
        _context = context;
        _clientConfigs = clientConfigs;
        _modelConstructor = modelConstructor;
        Reward = ItemBase
            .CreateItems(context.ItemFactory, missionConfig.PossibleItems)
            .FindAll(item => item.ItemCount >= 1);
        Price = ItemBase.CreateItems(context.ItemFactory, missionConfig.Price);
    }

    public string MissionId => _missionConfig.Id;
    public int Level => _missionConfig.Level;
    public int EnemiesPower => _missionConfig.Power;
    public int UnitsPower => _context.UnitStorage.UnitsPowerForDeck;
    public bool IsBossFight => _missionConfig.isBoss;
    public string MissionName => GetMissionName();

    public List<ItemBase> Price { get; }
    public List<ItemBase> AutoBattlePrice => Price;

    [Unused]
    public float AutoBattleChance => 0;
    public List<ItemBase> Reward { get; }

    /// <summary>The rewards for which the storage has no room.</summary>
    public List<ItemBase> PossibleMissedRewards => Reward.FindAll(_context.ItemHelper.IsFull);

    // ---- progress ----

    public bool IsMissionComplete => Level < _context.AccountInfo.TowerLevel;
    public bool IsMissionActive => Level == _context.AccountInfo.TowerLevel;
    public bool ShowLightBackground => IsMissionComplete || IsMissionActive;

    /// <summary>
    /// Whether the player can recruit a hero after the victory. This is only possible on a few floors.
    /// </summary>
    public bool IsHeroJoining => JoiningHero != null;
    public string JoiningHeroName => Localization.Text(JoiningHero?.GetName());
    public bool IsHeroJoined => _context.UnitStorage.JoinedUnits.Exists(hero => hero.VisualId == JoiningHero?.VisualId);
    public string JoiningHeroFace => JoiningHero is { } hero ? "face_" + hero.VisualId : "";

    /// <summary>The background image. Floors with a boss have a different one.</summary>
    public string Room => "tower_room_" + (IsBossFight ? "boss" : UsualRoom);
    string UsualRoom =>
        (Level % 3) switch
        {
            0 => "books",
            1 => "guard",
            _ => "kitchen",
        };

    // The length of the floor's number, which determines the width of its plate. Exactly one of these three is true.
    [Unused]
    public bool IsLessThanADozen => Level < 10;

    [Unused]
    public bool IsLessThanAHundred => Level is >= 10 and <= 99;

    [Unused]
    public bool IsLessThanAThousand => Level > 99;

    // ---- enemies ----

    public bool IsNeedSplitEnemies => _missionConfig.Enemies.Count > MAX_UNITS_IN_ROW;

    /// <summary>Whether the two lines of enemies are equally long. One line is then moved sideways.</summary>
    public bool IsNeedApplyOffsetToLines => IsNeedSplitEnemies && _missionConfig.Enemies.Count % 2 == 0;

    /// <summary>All enemies, in one or two lines.</summary>
    public List<TowerEnemyData> EnemiesForForUI => GetUpdated(_enemies);

    /// <summary>The enemies in a single line; null if they stand in two lines.</summary>
    public List<TowerEnemyData> Enemies => IsNeedSplitEnemies ? null : EnemiesForForUI;

    /// <summary>The line behind; empty if there is only one.</summary>
    public List<TowerEnemyData> FirstLine => GetUpdated(_firstLine);

    /// <summary>The line in front; empty if there is only one.</summary>
    public List<TowerEnemyData> SecondLine => GetUpdated(_secondLine);

    CharacterConfig JoiningHero =>
        _clientConfigs.Value.Characters.Characters.Find(hero => hero.UnlockOnTowerLevel == Level);

    public BattleType GetBattleType() => BattleType.TOWER;

    public string GetMissionType() => MissionTypes.PVE;

    public string GetMissionName()
    {
        string name = "battle_result_screen_view.tower_mission_name".Translate();
        return name.Contains("{0}") ? Localization.Format(name, Level) : name + Level;
    }

    public List<string> GetUsedResources() =>
        [.. _missionConfig.Enemies.SelectMany(enemy => PartData.ConvertModelToParts(GetModelString(enemy)))];

    string GetModelString(MissionEnemyDto enemy)
    {
        _modelConstructor.GetUnitModelString(enemy.VisualId, out string model, out _, lod: 0);
        return model;
    }

    /// <summary>
    /// Creates the enemies if this is the first call, and updates their portraits, which are dark until the player
    /// reaches the floor. Returns the same list.
    /// </summary>
    List<TowerEnemyData> GetUpdated(List<TowerEnemyData> enemies)
    {
        if (_enemies.Count == 0)
            ArrangeEnemies();

        string suffix = Level > _context.AccountInfo.TowerLevel ? DarkSuffix : LightSuffix;
        foreach (var (index, enemy) in _enemies.Index())
        {
            if (enemy.AvatarData is { } portrait)
            {
                portrait.CacheId = string.Format(PortraitKey, MissionId, index, suffix);
                portrait.AdditionalKey = suffix;
            }
        }
        return enemies;
    }

    /// <summary>Creates the enemies, in one or two lines. A boss stands in the middle, in front.</summary>
    void ArrangeEnemies()
    {
        _enemies.AddRange(_missionConfig.Enemies.Select(CreateEnemy));
        if (!IsNeedSplitEnemies)
        {
            var boss = _enemies.Find(enemy => enemy.IsBoss);
            if (boss != null)
            {
                _enemies.Remove(boss);
                _enemies.Insert(_enemies.Count / 2, boss);
            }
            return;
        }

        // The tables list the boss first, so he starts in the line behind.
        int firstLineCount = _enemies.Count % 2 == 0 ? _enemies.Count / 2 : MAX_UNITS_IN_ROW;
        _firstLine.AddRange(_enemies.Take(firstLineCount));
        _secondLine.AddRange(_enemies.Skip(firstLineCount));

        int bossIndex = _firstLine.FindIndex(enemy => enemy.IsBoss);
        if (bossIndex >= 0)
        {
            var boss = _firstLine[bossIndex];
            _firstLine[bossIndex] = _secondLine[0];
            _secondLine.RemoveAt(0);
            _secondLine.Insert(_secondLine.Count / 2, boss);
        }
    }

    TowerEnemyData CreateEnemy(MissionEnemyDto enemy)
    {
        if (!_clientConfigs.Value.Units.TryGetUnit(enemy.VisualId, out var unit))
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can't create tower enemy visual data. VisualId not {enemy.VisualId} exist."
            );
            return new() { IsBoss = enemy.IsBoss };
        }

        return new()
        {
            IsBoss = enemy.IsBoss,
            BossScaleOffset = unit.BossScaleOffset,
            AvatarData = new()
            {
                Rarity = Rarity.None,
                PhotoPresetId = unit.PhotoPreset,
                ModelName = GetModelString(enemy),
                AnimatorOverride = unit.AnimatorOverrideName,
            },
        };
    }

    public sealed class Factory : Factory<TowerMissionClientView, TowerMissionData>;
}
