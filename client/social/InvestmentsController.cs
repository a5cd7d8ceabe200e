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

    public bool IsRequirementsComplete() => requirementsController.IsRequirementsCompleted(_requirement);
}
