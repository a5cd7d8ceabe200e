namespace Korvo.Core.DataProvider;

/// <summary>Makes a model available to data paths.</summary>
public interface IDataProviderSource
{
    string SourceName { get; }

    /// <summary>The object with which the paths start. The property is read again for each request.</summary>
    object Object { get; }
}
