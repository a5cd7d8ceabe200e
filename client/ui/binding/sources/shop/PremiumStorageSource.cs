namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"PremiumStorage"</summary>
public sealed class PremiumStorageSource(PremiumStorage premiumStorage) : DataSource<PremiumStorage>(premiumStorage);
