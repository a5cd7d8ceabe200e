namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The investments that the player has put something into.</summary>
    public List<AccountClanInvestmentClientView> Investments => Get<List<AccountClanInvestmentClientView>>();

    public long Invested => Investments.Sum(investment => investment.Invested);
}
