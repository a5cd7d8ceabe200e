namespace Korvo.Social;

using Korvo.Const;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>What clans invest in; open to those with a great town hall.</summary>
public sealed class InvestmentsController(RequirementsController requirementsController)
{
    readonly List<ShortItemDto> _requirement = [new() { Type = ItemType.BUILD, Id = HousesConst.TOWN_HALL_HOUSE, Value = 6 }];

    /// <summary>Those of the player whose profile was looked at last.</summary>
    public List<AccountClanInvestmentClientView> OtherPlayerInvestments { get; private set; } = [];

    public void SetOtherPlayerInvestments(List<AccountClanInvestmentClientView> investments) => OtherPlayerInvestments = investments ?? [];

    /// <summary>How many members of the clan have completed each level of each investment.</summary>
    public Dictionary<string, Dictionary<int, int>> AllClanInvestments { get; private set; } = [];

    /// <summary>Without a clan, only the player's own investments count.</summary>
    public void ClearClanInvestmentsData() => AllClanInvestments = [];

    public bool IsRequirementsComplete() => requirementsController.IsRequirementsCompleted(_requirement);
}
