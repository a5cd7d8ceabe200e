namespace Korvo.UI;

using Korvo.Engine;

/// <summary>The currencies that the currency bar shows on one screen.</summary>
public sealed class NodeCurrencyData
{
    [Authored("node"), RefersTo(RefersToAttribute.Node)]
    public string NodeName;

    /// <summary>If true, the currencies that the current campaign gives come first.</summary>
    [Authored("campaign")]
    public bool AddCampaignResources;

    [Authored("currencies")]
    public List<string> CurrencyIds = [];
}
