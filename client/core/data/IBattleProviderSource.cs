namespace Korvo.Core.DataProvider;

/// <summary>Marks data sources that only exist during a battle and on its result screen.</summary>
public interface IBattleProviderSource : IDataProviderSource;
