using System.Collections.Concurrent;

namespace Fernwick;

/// <summary>Loads the templates of all elements, content/Element/element_{ID}. The component of a template answers questions about a kind of element,
/// without an element on a board.</summary>
public static class ElementResManager
{
    static readonly ConcurrentDictionary<int, AElement?> _elements = new();

    public static Template GetTemplate(int elementID) => Template.Get(PathOf(elementID));

    /// <summary>Returns the component of the element's template, or null for an unknown ID. All worlds share this object: never change it.</summary>
    public static AElement? GetElementResource(int elementID) => _elements.GetOrAdd(elementID, static id =>
    {
        var element = Load(id);
        element?.offspringData = FindOffspring(id, element.offspringData.definiteColorTypes);
        return element;
    });

    static AElement? Load(int id)
    {
        var element = Resources.Plain.Load<AElement>(PathOf(id));
        element?.InitLists();
        return element;
    }

    /// <summary>Collects the goals that an element and its products bring. Visits each kind once, because kinds may create each other.</summary>
    static AElement.OffspringData FindOffspring(int id, PieceColorType[] definiteColorTypes)
    {
        List<int> guaranteed = [], possible = [];
        var (hasSinker, hasSpread) = (false, false);
        Visit(id, true);
        return new() { guaranteedGoals = [.. guaranteed], possibleGoals = [.. possible], definiteColorTypes = definiteColorTypes,
            hasSinker = hasSinker, hasSpread = hasSpread };

        void Visit(int id, bool isSure)
        {
            if (possible.Contains(id) || Load(id) is not { } element) return;
            possible.Add(id);
            if (isSure) guaranteed.Add(id);
            if (element.GroupGoalID != 0)
            {
                possible.AddUnique(element.GroupGoalID);
                if (isSure) guaranteed.AddUnique(element.GroupGoalID);
            }
            hasSinker |= element.ContainsSink();
            hasSpread |= element.ContainsSpread();
            var choices = element.GetRandomGenerateElementInfoListRecursive().Count;
            foreach (var product in element.GenerateElementInfoList) Visit(product.ID, isSure && (product.generatorStage > 0 || choices == 1));
        }
    }

    static string PathOf(int elementID) => $"Element/element_{elementID}";
}
