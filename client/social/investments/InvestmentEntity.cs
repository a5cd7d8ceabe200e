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

    /// <summary>The number of the level for which the player is paying.</summary>
    public int NextLevel => _dto.Level + 1;

    /// <summary>The number of stages that are paid of this level.</summary>
    public int CurrentStage => _dto.Stage;
    public bool IsMaxLevel => Level == Levels.Count;

    /// <summary>
    /// Returns the level for which the player is paying. If all levels are completed, returns the last one. If the
    /// tables contain no levels, returns null.
    /// </summary>
    public InvestmentLevelConfig GetConfigLevel() => Levels.ElementAtOrDefault(Math.Min(Level, Levels.Count - 1));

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

    /// <summary>The price for the rest of the level; 0 if all levels are completed.</summary>
    public long RemainingAmount => (GetConfigLevel()?.LevelCost ?? 0) - CurrentInvestment;
    public float Progress =>
        GetConfigLevel() is { LevelCost: > 0 } level ? (float)CurrentInvestment / level.LevelCost : 0;

    public bool IsStageUpgradeEnabled => Coins >= StageCost;
    public bool IsLevelUpgradeEnabled => Coins >= RemainingAmount;
    public bool IsRequirementsComplete => controller.IsRequirementsComplete();

    public long TotalInvested =>
        Levels.Take(Level).Sum(level => level.StagesCost.Sum()) + (IsMaxLevel ? 0 : CurrentInvestment);

    public List<InvestmentLevelEntity> LevelsData =>
        [
            .. Levels.Select(
                (level, index) => new InvestmentLevelEntity(level, Level, ClanProgress.GetValueOrDefault(index + 1))
            ),
        ];

    /// <summary>The bonus of the level for which the player is paying, or of the last level.</summary>
    public string NextLevelDescription => CurrentLevelData?.Description;
    public string NextLevelIcon => CurrentLevelData?.Icon;

    List<InvestmentLevelConfig> Levels =>
        dynamicConfig.ClanInvestmentTemplates.Find(template => template.TemplateId == Id)?.Levels ?? [];
    InvestmentLevelEntity CurrentLevelData => LevelsData.ElementAtOrDefault(Math.Min(Level, Levels.Count - 1));
    long Coins => inventory.GetItemCountByTemplate(PlayerCurrencies.SOFT);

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

    /// <summary>The amount that was paid for <see cref="GetConfigLevel"/>.</summary>
    long CurrentInvestment
    {
        get
        {
            if (GetConfigLevel() is not { } level)
                return 0;
            return IsMaxLevel ? level.LevelCost : level.GetPaidAmount(_dto.Stage);
        }
    }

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
        long coins = Coins;
        newLevel = Level;

        var levels = Levels;
        int end = Math.Min(Level + levelOffset, levels.Count);
        // The next level is the one at the index Level, because Level counts the completed ones.
        for (int index = Level + 1; index < end; index++)
        {
            long totalWithNext = total + levels[index].LevelCost;
            if (coins < totalWithNext)
                break;

            total = totalWithNext;
            newLevel = index + 1;
        }
        return total;
    }

    public sealed class Factory : Factory<AccountClanInvestmentClientView, InvestmentEntity>;
}
