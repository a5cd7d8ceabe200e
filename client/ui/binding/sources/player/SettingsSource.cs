namespace Korvo.UI;

using Korvo.App;

/// <summary>The data root "Settings".</summary>
public sealed class SettingsSource(ClientSettingsController settings) : DataSource<ClientSettingsController>(settings);
