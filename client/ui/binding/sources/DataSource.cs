namespace Korvo.UI;

using System.Reflection;
using Korvo.Core.DataProvider;

/// <summary>
/// Makes a model available to data paths, under the name in its <see cref="DataRootAttribute"/>. Each model needs its
/// own source class, because the container binds sources by class.
/// </summary>
public abstract class DataSource<T>(T model) : IDataProviderSource
    where T : class
{
    public string SourceName { get; } = typeof(T).GetCustomAttribute<DataRootAttribute>()?.ClassName ?? typeof(T).Name;
    public virtual object Object => model;
    protected T Model => model;
}
