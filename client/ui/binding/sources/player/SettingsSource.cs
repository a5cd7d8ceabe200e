namespace Korvo.UI;

using Korvo.App;

/// <summary>"Settings"</summary>
public sealed class SettingsSource(ClientSettingsController settings) : DataSource<ClientSettingsController>(settings);
