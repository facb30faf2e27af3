using System.Collections.Concurrent;

namespace Fernwick;

/// The templates of all elements, content/Element/element_{ID}. They also answer questions about a kind without an element of it.
public static class ElementResManager
{
    static readonly ConcurrentDictionary<int, AElement?> _elementDic = new();

    public static Template GetTemplate(int elementID) => Template.Get(PathOf(elementID));

    /// The bare component of the template: ask it, never change it. None for an unknown ID.
    public static AElement? GetElementResource(int elementID) => _elementDic.GetOrAdd(elementID, static id =>
    {
        var element = Resources.Plain.Load<AElement>(PathOf(id));
        element?.InitLists();
        return element;
    });

    static string PathOf(int elementID) => $"Element/element_{elementID}";
}
