namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "TabStorage": the tabs of the screens, and which of them are selected.</summary>
public sealed class TabStorageSource(TabStorage storage) : DataSource<TabStorage>(storage);
