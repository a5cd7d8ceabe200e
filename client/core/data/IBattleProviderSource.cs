namespace Korvo.Core.DataProvider;

/// <summary>Marks the sources that exist only during a battle and its result.</summary>
public interface IBattleProviderSource : IDataProviderSource;
