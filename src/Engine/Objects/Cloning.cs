/*
 * Copies a tree of game objects in two passes that share a dictionary from each source object to
 * its copy. CopyTree first builds the objects and components and fills the dictionary; CopyMembers
 * then carries the member values over, with CopyValue swapping references into the tree for their
 * copies. The dictionary must be complete before the second pass, because a component may refer to
 * one that is created after it. Activation comes last, and the generic overload picks its result
 * out of a finished copy.
 */
using System.Collections;
using System.Reflection;

namespace Hubbub.Engine.Objects;

public static class Cloning
{
    /// <summary>
    /// Copies an object with everything below it. References inside the tree point into the copy, calls wired in a layout come along,
    /// listeners added by code and private state do not. The copy keeps the original's active flag and runs its creation hooks before this
    /// returns.
    /// </summary>
    /// <param name="parent">Where the copy goes, with its local values kept; the root of the active scene when there is none.</param>
    public static GameObject Clone(this GameObject original, Transform? parent = null, bool? active = null)
    {
        if (!original.IsAlive)
            throw new InvalidOperationException($"{original} cannot be copied.");
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(original, null, copies);
        // Game objects and transforms got their values in CopyTree; what is left are the members
        // of the other components.
        foreach (var (from, to) in copies)
            if (from is Component component and not Transform)
                CopyMembers(TypeSchema.Of(component.GetType()), component, to, copies);

        copy.Name = original.Name + "(Clone)";
        if (parent != null)
            copy.Transform.SetParent(parent, keepWorldPlacement: false);
        copy.SetActive(active ?? original.ActiveSelf);
        return copy;
    }

    /// <summary>
    /// Finds the twin by its place among the live components of type T: for the second of two,
    /// place is 1, the first match counts it down to 0 and the next is returned.
    /// </summary>
    public static T Clone<T>(this T original, Transform? parent = null, bool? active = null)
        where T : Component
    {
        var place = 0;
        foreach (var component in original.GameObject.Components)
        {
            if (component == original)
                break;
            // Dead components have no twin, so counting them would shift the place.
            if (component is T && component.IsAlive)
                place++;
        }
        var copy = original.GameObject.Clone(parent, active);
        foreach (var component in copy.Components)
            if (component is T match && place-- == 0)
                return match;
        throw new InvalidOperationException($"{original} was destroyed while it was copied.");
    }

    // The root stays inactive until everything is in place, so that no hook sees half a tree.
    private static GameObject CopyTree(GameObject original, Transform? parent, Dictionary<object, object> copies)
    {
        // The root comes with no parent and so starts inactive; children take their own flag at
        // once.
        var copy = GameObject.CreateSilently(original.Name, original.Rectangle != null, parent, parent != null && original.ActiveSelf);
        copy.Tag = original.Tag;
        copy.Layer = original.Layer;
        copy.Transform.CopyPlacement(original.Transform);
        copies[original] = copy;
        // Members may refer to the transform instead of the object, so both need an entry.
        copies[original.Transform] = copy.Transform;

        foreach (var component in original.Components)
        {
            if (component is Transform || !component.IsAlive)
                continue;
            // Needs a constructor without parameters, or this throws.
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            copy.Attach(twin);
            twin.Enabled = component.Enabled;
            copies[component] = twin;
        }
        foreach (var child in original.Transform.Children)
            if (child.GameObject.IsAlive)
                CopyTree(child.GameObject, copy.Transform, copies);
        return copy;
    }

    private static void CopyMembers(TypeSchema schema, object from, object to, Dictionary<object, object> copies)
    {
        foreach (var member in schema.Members)
        {
            var value = member.Get(from);
            if (value is SignalBase signal)
            {
                // The twin's own signal is kept and added to; a call whose target lies outside the
                // tree keeps that target.
                var twin = (SignalBase)member.Get(to)!;
                foreach (var call in signal.Wired)
                    twin.AddWired(call.For(copies.GetValueOrDefault(call.Target, call.Target)));
            }
            else
                member.Set?.Invoke(to, CopyValue(value, copies));
        }
    }

    private static object? CopyValue(object? value, Dictionary<object, object> copies)
    {
        switch (value)
        {
            case null or string or ValueType:
                return value;
            case EngineObject:
                // An engine object outside the tree is not in the dictionary, and the copy refers
                // to the same one.
                return copies.GetValueOrDefault(value, value);
            case Array array:
                var twin = (Array)array.Clone();
                // Array.Clone is shallow: enough for primitives, while other elements are copied
                // one by one. Arrays of several dimensions keep the elements they have.
                if (!twin.GetType().GetElementType()!.IsPrimitive && twin.Rank == 1)
                    for (var i = 0; i < twin.Length; i++)
                        twin.SetValue(CopyValue(array.GetValue(i), copies), i);
                return twin;
            case IList list when value.GetType().IsGenericType && value.GetType().GetGenericTypeDefinition() == typeof(List<>):
                var listTwin = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (var item in list)
                    listTwin.Add(CopyValue(item, copies));
                return listTwin;
        }
        // A type without the attribute, or marked as shared, is passed on as the same instance;
        // only unshared template data gets its own copy.
        if (value.GetType().GetCustomAttribute<TemplateDataAttribute>() is not { IsShared: false })
            return value; // like a material or a sprite

        // This copy is not entered in the dictionary, so data referred to by two members becomes
        // two objects.
        var data = Activator.CreateInstance(value.GetType())!;
        CopyMembers(TypeSchema.Of(value.GetType()), value, data, copies);
        return data;
    }
}
