namespace Korvo.UI;

using System.Reflection;
using Korvo.Core.DataProvider;

/// <summary>
/// Publishes a model under the name that its class declares; each model has a source class of its own, so that it can
/// be bound.
/// </summary>
public abstract class DataSource<T>(T model) : IDataProviderSource
    where T : class
{
    public string SourceName { get; } = typeof(T).GetCustomAttribute<DataRootAttribute>()?.ClassName ?? typeof(T).Name;
    public virtual object Object => model;
    protected T Model => model;
}
