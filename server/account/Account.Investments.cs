namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The investments to which the player has contributed.</summary>
    public List<AccountClanInvestmentClientView> Investments => Get<List<AccountClanInvestmentClientView>>();

    public long TotalInvested => Investments.Sum(investment => investment.Invested);
}
