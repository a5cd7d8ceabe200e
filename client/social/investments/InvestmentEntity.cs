namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings.Content;

/// <summary>An investment of a player. Updates from the server do not replace the object.</summary>
public sealed class InvestmentEntity(
    AccountClanInvestmentClientView dto,
    DynamicConfig dynamicConfig,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    ArtifactsStorage inventory,
    InvestmentsController controller
)
{
    const string DefaultVisual = "default";

    AccountClanInvestmentClientView _dto = dto;

    /// <summary>
    /// How many times the clan grants the bonus of each level. The more members have completed a level, the more often.
    /// The key is the level, starting with 1.
    /// </summary>
    public Dictionary<int, int> ClanProgress = [];

    public InvestmentEntity Self => this;

    [IsKey]
    public string Id => _dto.TemplateId;

    public ContentReference Icon => Visual?.Icon;
    public string Name => Visual?.Name?.Translate();
    public int SortOrder => Visual?.SortOrder ?? 0;

    /// <summary>The number of completed levels.</summary>
    public int Level => Math.Min(_dto.Level, Levels.Count);

    /// <summary>The level for which the player is paying.</summary>
    public int NextLevel => _dto.Level + 1;
    public int CurrentStage => _dto.Stage;
    public bool IsMaxLevel => _dto.Level >= Levels.Count;

    public long StageCost
    {
        get
        {
            var costs = GetConfigLevel()?.StagesCost;
            if (costs == null || costs.Count == 0)
                return 0;
            return costs[Math.Clamp(_dto.Stage, 0, costs.Count - 1)];
        }
    }

    public long RemainingAmount => (GetConfigLevel()?.LevelCost ?? 0) - CurrentInvestment;
    public float Progress =>
        GetConfigLevel() is { LevelCost: > 0 } level ? (float)CurrentInvestment / level.LevelCost : 0;

    public bool IsStageUpgradeEnabled => Gold >= StageCost;
    public bool IsLevelUpgradeEnabled => Gold >= RemainingAmount;
    public bool IsRequirementsComplete => controller.IsRequirementsComplete();

    public long TotalInvested =>
        Levels.Take(Level).Sum(level => level.GetPaidAmount(level.StagesCost.Count))
        + (IsMaxLevel ? 0 : CurrentInvestment);

    public List<InvestmentLevelEntity> LevelsData =>
        [
            .. Levels.Select(
                (level, index) =>
                    new InvestmentLevelEntity(level, _dto.Level, ClanProgress.GetValueOrDefault(index + 1))
            ),
        ];

    public string NextLevelDescription => Next?.Description;
    public string NextLevelIcon => Next?.Icon;

    List<InvestmentLevelConfig> Levels =>
        dynamicConfig.ClanInvestmentTemplates.Find(template => template.TemplateId == Id)?.Levels ?? [];
    InvestmentLevelEntity Next => LevelsData.ElementAtOrDefault(Math.Min(_dto.Level, Levels.Count - 1));
    long Gold => inventory.GetItemCountByTemplate(PlayerCurrencies.SOFT);

    InvestmentVisualConfig Visual
    {
        get
        {
            var visuals = clientConfigs.Value?.InvestmentsVisualConfig;
            if (visuals == null)
                return null;
            if (!visuals.TryGetInvestment(Id, out var visual))
                visuals.TryGetInvestment(DefaultVisual, out visual);
            return visual;
        }
    }

    /// <summary>
    /// The amount that was paid for the next level. If all levels are completed, the price of the last one.
    /// </summary>
    long CurrentInvestment
    {
        get
        {
            var level = GetConfigLevel();
            if (level == null)
                return 0;
            return IsMaxLevel ? level.LevelCost : level.GetPaidAmount(_dto.Stage);
        }
    }

    /// <summary>
    /// Returns the next level. If all levels are completed, returns the last one. If the config contains no levels,
    /// returns null.
    /// </summary>
    public InvestmentLevelConfig GetConfigLevel() =>
        Levels.Count == 0 ? null : Levels[Math.Clamp(_dto.Level, 0, Levels.Count - 1)];

    [Unused]
    public int GetNexLevel() => NextLevel;

    public void UpdateData(AccountClanInvestmentClientView newData) => _dto = newData;

    /// <summary>
    /// Returns the price for completing the next level. Adds the prices of further levels as long as the player can pay
    /// for them.
    /// </summary>
    /// <param name="levelOffset">The maximum number of levels to pay for, including the next one.</param>
    /// <param name="newLevel">
    /// The level that the player reaches by paying for several. If he cannot, <see cref="Level"/>, so that they are not
    /// offered.
    /// </param>
    public long GetCostForManyLevels(int levelOffset, out int newLevel)
    {
        long total = RemainingAmount;
        long gold = Gold;
        newLevel = Level;

        var levels = Levels;
        int end = Math.Min(Level + levelOffset, levels.Count);
        // The next level is the one at the index Level, because Level counts the completed ones.
        for (int index = Level + 1; index < end; index++)
        {
            long totalWithNext = total + levels[index].LevelCost;
            if (gold < totalWithNext)
                break;

            total = totalWithNext;
            newLevel = index + 1;
        }
        return total;
    }

    public sealed class Factory : Factory<AccountClanInvestmentClientView, InvestmentEntity>;
}
