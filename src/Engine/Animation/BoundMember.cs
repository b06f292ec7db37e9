/*
 * Animates one property of a component, or the active flag of an object, from the text values of a
 * track. Create resolves the target by name and the property by reflection, then builds a Member
 * closed over their types, so that each Write runs through typed delegates. Reset puts back what
 * the property held when the member was built, so Create has to run before the property is first
 * animated.
 */
using System.Reflection;
using Hubbub.Engine.Tweens;

namespace Hubbub.Engine.Animation;

/// <summary>A track of any property of a component, tied to one object.</summary>
internal abstract class BoundMember
{
    public abstract void Write(float second);

    /// <summary>Gives back the value that the property had at the beginning.</summary>
    public abstract void Reset();

    /// <summary>None when this object lacks the target or the component.</summary>
    public static BoundMember? Create(Track track, AnimationClip clip, Rig rig)
    {
        if (rig.Find(track.Target) is not { } target)
            return null;
        if (track.Member.Equals("active", StringComparison.OrdinalIgnoreCase))
            return new Member<GameObject, bool>(target, static o => o.ActiveSelf, static (o, active) => o.SetActive(active), track, clip);

        var name = track.Member.Split('.');
        // "Image.color" gives two parts; "color" or "a.b.c" throws, whereas a missing object or
        // component only yields null.
        if (name.Length != 2)
            throw new FormatException($"'{track.Member}' should be a component and its property, as in Image.color");
        if (target.Components.FirstOrDefault(component => IsNamed(component.GetType(), name[0])) is not { } owner)
            return null;

        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase;
        if (owner.GetType().GetProperty(name[1], any) is not { GetMethod.IsPublic: true, SetMethod.IsPublic: true } property)
            throw new FormatException($"{name[0]} has no property '{name[1]}' that can be animated");
        // An inherited property is bound to the type that declares it, which the delegates take as
        // their first parameter; the derived owner still fits.
        var type = typeof(Member<,>).MakeGenericType(property.DeclaringType!, property.PropertyType);
        return (BoundMember)
            Activator.CreateInstance(
                type,
                owner,
                property.GetMethod.CreateDelegate(typeof(Func<,>).MakeGenericType(property.DeclaringType!, property.PropertyType)),
                property.SetMethod.CreateDelegate(typeof(Action<,>).MakeGenericType(property.DeclaringType!, property.PropertyType)),
                track,
                clip
            )!;
    }

    /// <summary>
    /// Climbs the base types, so a track may name a base class; the first matching component is
    /// taken.
    /// </summary>
    private static bool IsNamed(Type? type, string name) =>
        type != null && (type.Name.Equals(name, StringComparison.OrdinalIgnoreCase) || IsNamed(type.BaseType, name));

    private sealed class Member<TTarget, TValue> : BoundMember
        where TTarget : EngineObject
    {
        private readonly TTarget _target;
        private readonly Action<TTarget, TValue> _set;
        private readonly TValue _atRest;
        private readonly AnimationClip _clip;
        private readonly Ease _ease;
        private readonly KeyTimes _times;
        private readonly TValue[] _values;

        public Member(TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue> set, Track track, AnimationClip clip)
        {
            (_target, _set, _atRest, _clip, _ease) = (target, set, get(target), clip, track.Ease ?? Ease.Linear);
            _times = KeyTimes.Parse(track.Values, out var values);
            // Texts are converted once here, so an unreadable value fails on creation and not in
            // the middle of playing.
            _values = Array.ConvertAll(values, text => (TValue)Host.Current.Templates.Values.Read(typeof(TValue), text)!);
        }

        public override void Write(float second)
        {
            if (!_target.IsAlive)
                return;
            var (key, share) = _times.Find(second, _clip);
            // A type without a Mix holds each value until the next key. In a looping clip of 1
            // second with two evenly spread values, second 0.75 gives key 1 and share 0.5, and
            // Step wraps round to key 0 as the value to blend towards.
            _set(
                _target,
                share > 0 && Blend<TValue>.Mix is { } mix
                    ? mix(_values[key], _values[_times.Step(key, 1, _clip)], _ease.At(share))
                    : _values[key]
            );
        }

        public override void Reset()
        {
            if (_target.IsAlive)
                _set(_target, _atRest);
        }
    }
}
