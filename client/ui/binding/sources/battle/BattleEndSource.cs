namespace Korvo.UI;

using Korvo.Battle;
using Korvo.Core.DataProvider;

/// <summary>The result of the last battle.</summary>
public sealed class BattleEndSource(BattleEnd battleEnd) : DataSource<BattleEnd>(battleEnd), IBattleProviderSource;
