namespace Korvo.UI;

using Korvo.Engine;

/// <summary>What the currency bar shows on one screen.</summary>
public sealed class NodeCurrencyData
{
    [Authored("node"), Names(NamesAttribute.Node)]
    public string NodeName;

    /// <summary>First of all what the campaign on the map gives.</summary>
    [Authored("campaign")]
    public bool AddCampaignResources;

    [Authored("currencies")]
    public List<string> CurrencyIds = [];
}
