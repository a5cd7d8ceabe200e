namespace Korvo.UI;

using Korvo.Battle;
using Korvo.Core.DataProvider;

/// <summary>The data root "BattleEnd": the result of the last battle.</summary>
public sealed class BattleEndSource(BattleEnd battleEnd) : DataSource<BattleEnd>(battleEnd), IBattleProviderSource;
