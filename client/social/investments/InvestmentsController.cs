namespace Korvo.Social;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// The player's investments: they cost coins, and give permanent bonuses. They require a high level of the town hall.
/// In a clan, the investments of other members increase the bonuses.
/// </summary>
[DataRoot("InvestmentsController")]
public sealed class InvestmentsController(
    RequirementsController requirementsController,
    RemoteCommunication remoteCommunication,
    DynamicConfig dynamicConfig,
    ItemHelper itemHelper,
    InvestmentEntity.Factory entities,
    UIMessenger uiMessenger
)
{
    readonly ShortItemDto _unlockRequirement = InvestmentRules.Requirement;

    public List<InvestmentEntity> Investments { get; } = [];

    /// <summary>The investments of the player whose profile was opened last.</summary>
    public List<InvestmentEntity> OtherPlayerInvestments { get; } = [];

    public bool IsRequirementsComplete() => requirementsController.IsRequirementsCompleted(_unlockRequirement);

    [Unused]
    public bool TryGetInvestment(string templateId, out InvestmentEntity investment)
    {
        investment = Investments.Find(known => known.Id == templateId);
        return investment != null;
    }

    // ---- updates from the server ----

    public void Update(List<AccountClanInvestmentClientView> investments)
    {
        foreach (var record in investments ?? [])
            AddOrUpdate(Investments, record);
        SortInvestments(Investments);
    }

    public void Update(AccountClanInvestmentClientView investment) => Update([investment]);

    /// <summary>
    /// Updates the clan's bonuses. Bonuses of investments that are missing in the record do not change.
    /// </summary>
    public void UpdateClanInvestmentsData(ClanInvestmentsListModel clan)
    {
        foreach (var investment in Investments)
        {
            var progress = clan?.AllClanInvestments?.GetValueOrDefault(investment.Id);
            if (progress != null)
                investment.ClanProgress = progress;
        }
    }

    /// <summary>Called when the player has left his clan.</summary>
    public void ClearClanInvestmentsData() => Investments.ForEach(investment => investment.ClanProgress = []);

    public void SetOtherPlayerInvestments(List<AccountClanInvestmentClientView> investments)
    {
        OtherPlayerInvestments.Clear();
        foreach (var record in investments ?? [])
            AddOrUpdate(OtherPlayerInvestments, record);
        SortInvestments(OtherPlayerInvestments);
    }

    void AddOrUpdate(List<InvestmentEntity> all, AccountClanInvestmentClientView record)
    {
        string id = record?.TemplateId;
        var known = all.Find(investment => investment.Id == id);
        if (known != null)
            known.UpdateData(record);
        else if (dynamicConfig.ClanInvestmentTemplates.Exists(template => template.TemplateId == id))
            all.Add(entities.Create(record));
        else
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"The tables have no investment {id}");
    }

    static void SortInvestments(List<InvestmentEntity> all) => all.Sort((a, b) => a.SortOrder.CompareTo(b.SortOrder));

    // ---- paying ----

    public void InvestStageGold(string templateId, int stageCount, Action callback) =>
        Invest(templateId, ClanInvestmentDonationType.STAGE, stageCount, callback);

    /// <summary>Pays for the rest of the next level, and for whole levels after it.</summary>
    public void InvestLevelGold(string templateId, int levelCount, Action callback) =>
        Invest(templateId, ClanInvestmentDonationType.LEVEL, levelCount, callback);

    /// <param name="callback">Called after every reply, even if the server has refused the request.</param>
    void Invest(string templateId, ClanInvestmentDonationType type, int count, Action callback)
    {
        var request = new StageInvestmentRequestDto
        {
            TemplateId = templateId,
            Type = type,
            Value = count,
        };
        remoteCommunication.InvokeEvent(
            RemoteEventName.clan_investment_donate,
            request,
            reply =>
            {
                bool isRefused = Error.ShowRefusal(reply, LogCategory.UI);
                if (!isRefused && reply is ClanInvestmentDonateCallbackModel donation)
                {
                    // The reply contains what was spent, not what is left.
                    donation.SpentItems ??= [];
                    itemHelper.SetCountToNegative(donation.SpentItems);
                    itemHelper.MakenIventoryChanges(donation.SpentItems);
                    Update(donation.Investment);
                }

                callback?.Invoke();
                uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
            }
        );
    }
}
