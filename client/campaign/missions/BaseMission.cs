namespace Korvo.Game.Player;

using System.Numerics;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>A mission on the campaign map.</summary>
public class BaseMission : IMission
{
    const int MinSecondsShown = 60;

    readonly MissionContext _context;

    /// <summary>The items for each list of prices in the configuration that was already read.</summary>
    readonly Dictionary<List<ShortItemDto>, List<ItemBase>> _autoBattlePrices = [];
    MissionDTO _missionDTO;
    long _unlockTime;
    List<ItemBase> _price;
    List<ItemBase> _reward;

    public BaseMission(MissionDTO config, MissionContext context)
    {
        _context = context;
        Update(config);
    }

    /// <summary>The kind of the battle, such as "PVE".</summary>
    public string Type { get; private set; }

    /// <summary>The kind of the mission, from <see cref="MissionTypes"/>. It also tells bosses apart.</summary>
    public string MissionType { get; private set; }

    /// <summary>Closed until the server has sent the state.</summary>
    public virtual MissionState State { get; private set; }
    public List<BaseRequirementItem> Requirements { get; set; }

    /// <summary>The mission on the same map that unlocks this one.</summary>
    public BaseMission PreviousMission { get; set; }
    public string PreviousMissionId => PreviousMission?.ID;

    [Unused]
    public string PreviousMissionType => PreviousMission?.MissionType;
    public bool AvailForAutoBattle { get; private set; }
    public Vector2 Position { get; private set; }

    [IsKey]
    public string ID => _missionDTO.Id;
    public string MissionId => ID;

    /// <summary>The id of the mission's marker on the map.</summary>
    public virtual string MarkerId => ID;
    public string Name => _missionDTO.Name.Translate();
    public string Description => _missionDTO.Description.Translate();
    public string ImageBanner => _missionDTO.ImageBanner;
    public List<string> SceneIds => _missionDTO.SceneIds;
    public List<string> NextMissionsId => _missionDTO.NextMissions;
    public List<string> Dialogs => _missionDTO.DialogIds;
    public int Power => _missionDTO.Power;
    public int MinTutorialPower => _missionDTO.MinTutorialPower;
    public int NumberOfRounds => _missionDTO.NumberOfRounds;

    /// <summary>The number of heroes that fit on the battlefield.</summary>
    public int DeckSizeUnit => _missionDTO.DeckSizeUnit;

    /// <summary>
    /// The number of heroes that the player may choose. It can be lower than <see cref="DeckSizeUnit"/>, because the
    /// player has a limit, too.
    /// </summary>
    public int HeroesLimit => Math.Min(_context.PlayerLimits.BattleHeroLimit, DeckSizeUnit);

    [Unused]
    public int MinRatingForAutoBattle => _missionDTO.MinRatingForAutoBattle;
    public bool ReplayIsNotAllowed => _missionDTO.ReplayIsNotAllowed;
    public bool IsLastMission => _missionDTO.IsLastMission;

    /// <summary>
    /// Whether it belongs to the missions of the day. Side missions do not: they open again some hours after a victory.
    /// </summary>
    public bool IsDaily => MissionType is MissionTypes.DAILY_MISSION or MissionTypes.DAILY_MISSION_BOSS;

    public List<ItemBase> Price => _price ??= Items(_missionDTO.Price);
    public List<ItemBase> Reward => _reward ??= ItemBase.CreateItems(_context.ItemFactory, _missionDTO.PossibleItems);
    public List<ItemBase> PossibleMissedRewards => Reward.FindAll(_context.ItemHelper.IsFull);

    [Unused]
    public bool IsRewardOverloadInventory => Reward.Exists(_context.ItemHelper.IsFull);

    /// <summary>Whether a reward would be lost because its storage is full. This never happens to gear.</summary>
    public bool IsRewardAtRisk => PossibleMissedRewards.Exists(item => !item.ItemType.IsPiece);

    /// <summary>The total power of the strongest heroes that the player can choose together.</summary>
    public int UnitsPower => _context.UnitStorage.GetMaxUnitsPowerForDeck(HeroesLimit);

    [Unused]
    public float AutoBattleChance => _missionDTO.AutoBattleChance(UnitsPower);

    [Unused]
    public bool IsAutoBattlePointless => _missionDTO.IsOutclassedBy(UnitsPower);
    public List<ItemBase> AutoBattlePrice =>
        GetAutoBattleItems(_missionDTO.GetAutoBattlePrice(UnitsPower, _context.AccountInfo.IsPremium.Value));
    public ItemBase BreadPrice => AutoBattlePrice.Find(item => item.ItemId == PlayerCurrencies.FOOD);

    /// <summary>
    /// Whether to hide the full price: the player pays a reduced price, and cannot afford any part of the full one.
    /// </summary>
    [Unused]
    public bool IsNeedHideAutoBattlePrice =>
        (IsAutoBattlePointless || _context.AccountInfo.IsPremium.Value)
        && !GetAutoBattleItems(_missionDTO.AutoBattlePrice)
            .Exists(item => item is PlayerCurrency && _context.Currencies.IsHave(item.ItemId, item.ItemCount));

    public bool IsCanStartMission =>
        State == MissionState.Active || State == MissionState.Complete && !ReplayIsNotAllowed;
    public bool ShowLockedState => !IsCanStartMission;

    [Unused]
    public bool ShowActiveState => IsCanStartMission;
    public bool ShowCompletedState => State == MissionState.Complete && ReplayIsNotAllowed;

    public bool IsNeedShowUnlockDate =>
        IsNeedShowUnlockTime() && (TimeTools.GetLocalTime(_unlockTime) - TimeTools.Now).TotalDays > 1;
    public bool IsNeedShowSecondsToUnlock => IsNeedShowUnlockTime() && !IsNeedShowUnlockDate;
    public int SecondsToUnlock => Math.Max(TimeTools.GetSecondsUntil(_unlockTime), MinSecondsShown);
    public string UnlockDate => _unlockTime >= 1 ? TimeTools.GetLocalizedMonthDayTime(_unlockTime) : "";

    /// <summary>
    /// Whether to show when the mission opens. For a side mission, this is the time from which it can be repeated.
    /// </summary>
    public bool IsNeedShowUnlockTime() =>
        TimeTools.GetLocalTime(_unlockTime) > TimeTools.Now
        && State == (MissionType == MissionTypes.DAILY_SIDE ? MissionState.Complete : MissionState.Close);

    public AutoBattleProbability GetAutoBattleProbability() => _missionDTO.GetAutoBattleProbability(UnitsPower);

    public virtual BattleType GetBattleType() => BattleType.PVE;

    public string GetMissionType() => MissionType;

    public List<string> GetUsedResources() => [.. SceneIds ?? []];

    public string GetMissionName() => Name;

    [Unused]
    public bool IsNeedSaveDialogs() => !IsDaily && MissionType != MissionTypes.SMALL_QUEST_MISSION;

    /// <summary>
    /// Sets the configuration. Must be called before the prices and rewards are read, because they do not change
    /// afterwards.
    /// </summary>
    public BaseMission Update(MissionDTO config)
    {
        _missionDTO = config;
        Position = config.Position;
        // Ordinary missions of an event get the same types as those of the story.
        Type = config.Type == "EVENT" ? "PVE" : config.Type;
        MissionType = config.MissionType == MissionTypes.EVENT_MISSION ? MissionTypes.PVE : config.MissionType;
        return this;
    }

    public void Update(AccountMission record)
    {
        State = record.Status;
        _unlockTime = record.OpenTime;
    }

    public void UpdateGrindProgress(GrindMissionInfo level)
    {
        State = level.IsUnlocked ? MissionState.Active : MissionState.Close;
        AvailForAutoBattle = level.AutoBattle && level.IsUnlocked;
    }

    public void SetPosition(Vector2 position) => Position = position;

    /// <summary>Creates items for requirements. It changes nothing in this mission.</summary>
    [Unused]
    public List<BaseRequirementItem> UpdateRequirements(List<ShortItemDto> requirements) =>
        [.. (requirements ?? []).Select(_context.ItemFactory.GetRequirementItem)];

    List<ItemBase> GetAutoBattleItems(List<ShortItemDto> price)
    {
        if (price == null)
            return Items(null); // Logs the error.

        if (!_autoBattlePrices.TryGetValue(price, out var items))
        {
            items = Items(price);
            _autoBattlePrices.Add(price, items);
        }
        return items;
    }

    List<ItemBase> Items(List<ShortItemDto> records)
    {
        if (records == null)
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Mission {ID} price or reward is null");
        return ItemBase.CreateItems(_context.ItemFactory, records);
    }

    public sealed class Factory : Factory<MissionDTO, BaseMission>;
}
