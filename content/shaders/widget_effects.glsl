// What the effects beside a widget make of its colour. Whatever is not set is 0, and does nothing.
uniform vec4 _Widget;     // its corners in the world: left, bottom, right, top
uniform vec4 _WidgetSize; // in units
uniform float _GrayScale_Intensity;
uniform float _Shine_Width, _Shine_Center, _Shine_Intensity, _Shine_Softness, _Shine_LineAngle;
uniform float _RoundCorners_Radius;
uniform vec4 _Stripes_ColorTop, _Stripes_ColorBottom;
uniform float _Stripes_BackgroundTransparency, _Stripes_Thickness, _Stripes_Frequency, _Stripes_Rotation;
uniform float _Stripes_HorizontalAlphaDirection, _Stripes_HorizontalAlphaEffect;
uniform float _TableMask_FixedColumns, _TableMask_FixedRows, _TableMask_BorderFixedColumns, _TableMask_BorderFixedRows;
uniform float _TableMask_DynamicColumnsSize, _TableMask_DynamicRowsSize;
uniform float _TableMask_BorderDynamicSizeHorizontal, _TableMask_BorderDynamicSizeVertical;

// How much of a pixel lies on the inner side of an edge. Both in the same measure.
float Inside(float distance, float pixel) {
    return clamp(distance / max(pixel, 0.00001) + 0.5, 0.0, 1.0);
}

vec4 Stripes(vec4 color, vec2 place, vec2 units) {
    float turn = radians(_Stripes_Rotation);
    float way = dot(units, vec2(cos(turn), sin(turn))) * _Stripes_Frequency / 100.0;
    float pixel = fwidth(way);
    if (_Stripes_Thickness <= 0.0) return color;
    float away = abs(fract(way) - 0.5);
    float band = _Stripes_Thickness < 1.0 ? Inside(_Stripes_Thickness * 0.5 - away, pixel) : 1.0;
    float faded = _Stripes_HorizontalAlphaDirection > 0.5 ? place.x : 1.0 - place.x;
    vec4 stripe = mix(_Stripes_ColorBottom, _Stripes_ColorTop, place.y);
    stripe.a *= band * (1.0 - faded * _Stripes_HorizontalAlphaEffect);
    if (_Stripes_BackgroundTransparency > 0.5) return vec4(stripe.rgb, color.a * stripe.a);
    return vec4(mix(color.rgb, stripe.rgb, stripe.a), color.a);
}

float Corners(vec2 units) {
    vec2 middle = _WidgetSize.xy * 0.5;
    float radius = min(_RoundCorners_Radius, min(middle.x, middle.y));
    vec2 beyond = abs(units - middle) - middle + radius;
    float outside = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
    float pixel = fwidth(outside);
    return radius > 0.0 ? Inside(-outside, pixel) : 1.0;
}

// Along one side of the widget: so many cells with a border in units, or cells and borders that are parts of it.
float Cells(float place, float size, float count, float border, float cell, float cellBorder) {
    float pixel = fwidth(place);
    if (count > 0.5) {
        cellBorder = border / size;
        cell = (1.0 + cellBorder) / count - cellBorder;
    }
    if (cell <= 0.0 || cellBorder <= 0.0) return 1.0;
    float inCell = mod(place, cell + cellBorder);
    return Inside(min(inCell, cell - inCell), pixel);
}

vec4 Effects(vec4 color, vec2 world) {
    vec2 place = (world - _Widget.xy) / max(_Widget.zw - _Widget.xy, vec2(1.0));
    vec2 units = place * _WidgetSize.xy;
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.3, 0.59, 0.11))), _GrayScale_Intensity);
    color = Stripes(color, place, units);

    float angle = radians(_Shine_LineAngle);
    float away = abs(dot(place - 0.5, vec2(cos(angle), sin(angle))) - _Shine_Center) - _Shine_Width * 0.5;
    float band = 1.0 - smoothstep(-_Shine_Softness * 0.5 - 0.001, _Shine_Softness * 0.5 + 0.001, away);
    color.rgb += band * _Shine_Intensity;

    color.a *= Corners(units);
    color.a *= Cells(place.x, _WidgetSize.x, _TableMask_FixedColumns, _TableMask_BorderFixedColumns,
                     _TableMask_DynamicColumnsSize, _TableMask_BorderDynamicSizeHorizontal);
    color.a *= Cells(place.y, _WidgetSize.y, _TableMask_FixedRows, _TableMask_BorderFixedRows,
                     _TableMask_DynamicRowsSize, _TableMask_BorderDynamicSizeVertical);
    return color;
}
