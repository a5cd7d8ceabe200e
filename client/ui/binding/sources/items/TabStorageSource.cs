namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"TabStorage"</summary>
public sealed class TabStorageSource(TabStorage storage) : DataSource<TabStorage>(storage);
