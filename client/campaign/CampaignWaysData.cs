namespace Korvo.Settings.Content;

/// <summary>The curved ways of a campaign map and the missions' places on them.</summary>
public sealed class CampaignWaysData;
